#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

class QuestList;

// What there is to repair, and what comes next.
class QuestsBox : public PopupWindow {
    BOOST_DESCRIBE_CLASS(QuestsBox, (PopupWindow), (Show, Hide, list, view), (), ())

public:
    Ref<QuestList> list;
    Ref<RectTransform> view;  // in which it scrolls

    void Show();
    void Hide() { Close(); }

protected:
    void OnBack() override { Hide(); }

private:
    float fullHeight_ = 0;
};

}  // namespace hearth
