#pragma once

#include <string>

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CanvasGroup;
class Text;

// One message on its little board, which is as large as the words need.
class Toast : public Component {
    BOOST_DESCRIBE_CLASS(Toast, (Component), (), (), (label_, group_, widest_, margin_))

public:
    void SetText(const std::string& text, Color color);
    int LineCount() const;
    CanvasGroup& Group() const { return *group_; }

private:
    Ref<Text> label_;
    Ref<CanvasGroup> group_;
    float widest_ = 860;  // longer lines are wrapped
    Vector2 margin_{40, 20};
};

}  // namespace hearth
