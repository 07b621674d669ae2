#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

class QuestList;

// What there is to repair, and what comes next.
class QuestsBox : public PopupWindow {
    BOOST_DESCRIBE_CLASS(QuestsBox, (PopupWindow), (Show, Hide, list), (), ())

public:
    Ref<QuestList> list;

    void Show();
    void Hide() { Close(); }

protected:
    void OnBack() override { Hide(); }
};

}  // namespace hearth
