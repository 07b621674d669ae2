#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "story/diary/screen/IDiaryTab.h"

namespace hearth {

class QuestList;
class VerticalLayoutGroup;

// The diary's page of repairs: those that are open, and what comes next. Its rows lead there.
class QuestsTabPanel final : public Component, public IDiaryTab {
    BOOST_DESCRIBE_CLASS(QuestsTabPanel, (Component), (list, verticalLayoutGroup), (), ())

public:
    Ref<QuestList> list;
    Ref<VerticalLayoutGroup> verticalLayoutGroup;  // the list's

    bool ContentAnimating() const override { return false; }
    void Prepare() override;
    bool IsValid() const override { return true; }

protected:
    void OnEnabled() override;

private:
    // The rows come together from farther apart.
    void Spread(float share);
};

}  // namespace hearth
