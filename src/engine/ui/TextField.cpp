/*
 * Edits one line of UTF-8 text. Each frame the focused field takes typed text and keys through
 * Insert and Erase, which both end in Tell, so the label and the listeners follow every edit.
 * SetText goes straight to Show and tells nobody. All fields share one reference to the focused
 * one, so at most one has the keyboard. The cursor is counted in letters and turned into a byte
 * offset where the string is cut.
 */
#include "engine/ui/TextField.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"

namespace hearth {

namespace {

Ref<TextField> focused;

// Bytes of the form 10xxxxxx continue a letter. An é is 0xC3 0xA9: the first byte counts, the
// second does not.
bool BeginsLetter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xc0) != 0x80;
}

int LetterCount(std::string_view text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), BeginsLetter));
}

// Where the letter of this number begins; the end for those beyond it.
std::size_t ByteOf(std::string_view text, int letter) {
    // The count goes down only at bytes that begin a letter. For "éa" and letter 1, byte 0 takes
    // it to 0, byte 1 is passed over and the answer is 2. A negative number never meets 0 and
    // gives the end.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (BeginsLetter(text[i]) && letter-- == 0) return i;
    return text.size();
}

}  // namespace

TextField::~TextField() = default;

bool TextField::IsFocused() const {
    return focused.Get() == this;
}

void TextField::SetFocused(bool focus) {
    // Giving up focus is allowed even when the field can't be used; OnFrame relies on that.
    if (focus == IsFocused() || (focus && !IsInteractable())) return;
    // The shared reference changes before either field refreshes, since IsSelected reads it.
    const Ref<TextField> before = std::exchange(focused, focus ? Ref<TextField>(this) : nullptr);
    cursor_ = LetterCount(text_);
    focusedSince_ = Clock::Get().UnscaledTime();
    if (before) before->RefreshState();
    RefreshState();
}

void TextField::SetText(std::string_view text) {
    text_ = text;
    if (characterLimit_ > 0) text_.resize(ByteOf(text_, characterLimit_));
    cursor_ = LetterCount(text_);
    Show();
}

void TextField::Show() {
    if (label_) label_->SetText(text_);
    if (placeholder_) placeholder_->SetActive(text_.empty());
}

void TextField::OnBuilt() {
    Control::OnBuilt();
    if (label_) {
        label_->SetMarkup(false);
        label_->SetWraps(false);
        text_ = label_->GetText();
    }
    Show();
}

void TextField::OnDisabled() {
    Control::OnDisabled();
    SetFocused(false);
}

void TextField::OnPointerClick(const PointerEvent& event) {
    SetFocused(true);
    // The focus may have been refused. A field that already had it comes through here too, and
    // just moves its cursor.
    if (!IsFocused() || !label_) return;
    // Between the two letters that are nearest to the finger.
    const float x = label_->GetTransform().ToLocal(event.place).x;
    const auto distance = [&](int letter) { return std::abs(label_->PenBefore(letter).x - x); };
    cursor_ = 0;
    // With pens at 0, 10 and 20 and a tap at 14 the distances are 14, 4 and 6, so the cursor goes
    // to 1. A tie keeps the earlier place.
    for (int i = 1; i <= LetterCount(text_); ++i)
        if (distance(i) < distance(cursor_)) cursor_ = i;
}

void TextField::Insert(std::string_view typed) {
    std::string text;
    // Where char is signed, the bytes of letters beyond ASCII are negative and must pass. Line
    // breaks, tabs and other control characters below the blank are dropped.
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(text), [](char c) { return c < 0 || c >= ' '; });
    // With a limit of 10 and 8 letters present, 2 more fit. Without the max, a text already over
    // the limit would give a negative number, for which ByteOf answers the end, and everything
    // would be let in.
    if (characterLimit_ > 0) text.resize(ByteOf(text, std::max(characterLimit_ - LetterCount(text_), 0)));
    // OnFrame calls this every frame, mostly with nothing typed; listeners must not hear of that.
    if (text.empty()) return;
    text_.insert(ByteOf(text_, cursor_), text);
    cursor_ += LetterCount(text);
    Tell();
}

void TextField::Erase(int letter) {
    // Backspace at the start asks for -1 and Delete at the end for the letter count; both do
    // nothing.
    if (letter < 0 || letter >= LetterCount(text_)) return;
    const std::size_t begin = ByteOf(text_, letter);
    text_.erase(begin, ByteOf(text_, letter + 1) - begin);
    cursor_ = letter;
    Tell();
}

void TextField::Tell() {
    Show();
    focusedSince_ = Clock::Get().UnscaledTime();
    // A copy, as a listener may call SetText; both calls still get the same text.
    const std::string text = text_;
    Guard([&] { onChange_(text); }, [&] { return Path(); });
    Guard([&] { Changed.RaiseStrict(text); }, [&] { return Path(); });
}

void TextField::OnFrame() {
    if (!IsFocused()) return;
    if (!IsInteractable()) return SetFocused(false);
    const Input& input = Input::Get();
    if (input.WasPointerPressed() && !Rect().ContainsWorldPoint(input.PointerPlace())) return SetFocused(false);
    Insert(input.TypedText());
    // A copy, so that the loop doesn't depend on what listeners called from Erase do to the input.
    for (const Key key : std::vector<Key>(input.Keys())) {
        switch (key) {
            case Key::Backspace:
                Erase(cursor_ - 1);
                break;
            case Key::Delete:
                Erase(cursor_);
                break;
            case Key::Left:
                cursor_ = std::max(cursor_ - 1, 0);
                break;
            case Key::Right:
                cursor_ = std::min(cursor_ + 1, LetterCount(text_));
                break;
            case Key::Home:
                cursor_ = 0;
                break;
            case Key::End:
                cursor_ = LetterCount(text_);
                break;
            case Key::Enter: {
                // The focus goes before the listeners are told, so one of them may give it back.
                // Keys after Enter in this frame are dropped.
                const std::string text = text_;
                SetFocused(false);
                Guard([&] { onSubmit_(text); }, [&] { return Path(); });
                Guard([&] { Submitted.RaiseStrict(text); }, [&] { return Path(); });
                return;
            }
            case Key::Back:
                break;
        }
    }
}

void TextField::Draw(Painter& painter, const DrawPlace& place) {
    const double since = Clock::Get().UnscaledTime() - focusedSince_;
    // Shown for the first 0.55 of each second since the last edit or change of focus: 1.3 seconds
    // is seen, 1.7 is not.
    if (!IsFocused() || !label_ || std::fmod(since, 1.0) > 0.55) return;
    const float size = label_->FontSize();
    const Box line{label_->PenBefore(cursor_) - Vector2{size * 0.03f, size * 0.2f}, {size * 0.06f, size}};
    const Color color = label_->GetColor();
    painter.Quad({}, label_->GetTransform().WorldMatrix(), line, color * place.tint);
}

}  // namespace hearth
