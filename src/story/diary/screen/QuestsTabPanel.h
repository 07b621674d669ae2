#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "story/diary/screen/IDiaryTab.h"

namespace hearth {

class QuestList;
class RectTransform;
class VerticalLayoutGroup;

// The diary's page of repairs: those that are open, and what comes next. Its rows lead there.
class QuestsTabPanel final : public Component, public IDiaryTab {
    BOOST_DESCRIBE_CLASS(QuestsTabPanel, (Component), (list, verticalLayoutGroup, window, view, allDone), (), ())

public:
    Ref<QuestList> list;
    Ref<VerticalLayoutGroup> verticalLayoutGroup;  // the list's
    Ref<RectTransform> window, view;               // the whole one, and what is seen of the rows
    Ref<RectTransform> allDone;                    // in place of the rows when none is left

    bool ContentAnimating() const override { return false; }
    void Prepare() override;
    bool IsValid() const override { return true; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // The rows come together from farther apart.
    void Spread(float share);
    // The window reaches as far down as the rows do, or as the layout has it.
    void FitWindow();
    void SetWindowHeight(float height);

    float fullHeight_ = 0;
};

}  // namespace hearth
