#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/ui/Control.h"
#include "engine/ui/Drawn.h"

namespace hearth {

class Text;

// A line that the player writes. A tap gives it the keyboard, a tap elsewhere or Enter takes it away.
class TextField : public Control, public IPointerClick, public Drawn {
    BOOST_DESCRIBE_CLASS(TextField, (Control), (), (), (label_, placeholder_, characterLimit_, onChange_, onSubmit_))

public:
    ~TextField() override;

    // Listeners added by code, with the text as it is then.
    Event<const std::string&> Changed;
    Event<const std::string&> Submitted;  // by Enter

    void SetLabel(Ref<Text> label) { label_ = label; }
    void SetPlaceholder(Ref<SceneObject> placeholder) { placeholder_ = placeholder; }

    const std::string& GetText() const { return text_; }
    // Cut to the limit. Tells nobody.
    void SetText(std::string_view text);
    void SetCharacterLimit(int limit) { characterLimit_ = limit; }

    bool IsFocused() const;
    void SetFocused(bool focused);

    void OnPointerClick(const PointerEvent& event) override;
    // The cursor.
    void Draw(Painter& painter, const DrawPlace& place) override;

protected:
    bool IsSelected() const override { return IsFocused(); }
    void OnBuilt() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Show();
    void Insert(std::string_view text);
    void Erase(int letter);
    void Tell();

    Ref<Text> label_;
    Ref<SceneObject> placeholder_;  // seen while it is empty
    int characterLimit_ = 0;        // 0: none
    Handler<std::string> onChange_, onSubmit_;

    std::string text_;
    int cursor_ = 0;  // letters before it
    double focusedSince_ = 0;
};

}  // namespace hearth
