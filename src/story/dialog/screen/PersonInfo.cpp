/*
 * Moves one portrait in, out and from look to look, together with its name plate, ribbon and
 * voice. Enter and Leave are routines that last as long as the movement; Change and BeginToLeave
 * start tweens and return at once. The id is emptied when somebody begins to leave and the object
 * goes off only at the end, so the dialogue box needs both to know whether a side is free.
 */
#include "story/dialog/screen/PersonInfo.h"

#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "ui/helpers/SpriteStore.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PersonInfo);

namespace {

constexpr double PassageSeconds = 0.3;  // in, out, and from one look to another

DialogEmotion ParseEmotion(const std::string& text) {
    // A word that names no emotion gives the Normal look.
    return ParseEnum<DialogEmotion>(text, Letters::AnyCase).value_or(DialogEmotion::Normal);
}

Color ColorOf(bool speaks) {
    return speaks ? White : PersonInfo::InactiveColor;
}

void Show(Image& image, const Ref<Sprite>& sprite) {
    image.SetSprite(sprite);
    if (sprite) image.SetNativeSize();
}

}  // namespace

void PersonInfo::OnBuilt() {
    // Entrances start from this fixed place, not from the current one, so one that is broken off
    // halfway doesn't shift the next.
    place_ = Rect().AnchoredPosition();
}

void PersonInfo::Clear() {
    KillTweens();
    personId_.clear();
    Object().SetActive(false);
    ribbon->SetAlpha(0);
    SetName({}, 0);
}

Routine PersonInfo::Enter(std::string personId, std::string emotion, bool speaks) {
    // A departure that was broken off may still be fading the portrait, which would take the new
    // one along.
    KillTweens();
    personId_ = std::move(personId);
    emotion_ = ParseEmotion(emotion);
    SetSprite(GetPortrait(personId_, emotion_));
    image->SetColor(ColorOf(speaks));
    ribbon->SetAlpha(speaks ? 1 : 0);
    voice_.Set(emotion_, personId_);
    if (speaks) voice_.Play();

    Rect().SetAnchoredPosition(place_ + Vector2{entersFrom, 0});
    Object().SetActive(true);
    AnchoredMoveTo(Rect(), place_, PassageSeconds).Unscaled().Start();
    co_await Seconds(PassageSeconds);
}

Routine PersonInfo::Leave() {
    BeginToLeave();
    co_await Seconds(PassageSeconds);
    Object().SetActive(false);
}

void PersonInfo::BeginToLeave() {
    personId_.clear();
    voice_.Stop();
    TweenColor({0, 0, 0, 0}, PassageSeconds);
    FadeTo(*ribbon, 0, 0.15).Start();
    FadeTo(*nameLabel, 0, 0.15).Start();
}

void PersonInfo::Change(const std::string& emotion, bool speaks) {
    const bool isSame = ParseEmotion(emotion) == emotion_;
    emotion_ = ParseEmotion(emotion);
    if (isSame)
        TweenColor(ColorOf(speaks), 0.5);
    else
        CrossFadeSprite(GetPortrait(personId_, emotion_), ColorOf(speaks));
    // This has to follow CrossFadeSprite, whose KillTweens stops the ribbon's tween too.
    FadeTo(*ribbon, speaks ? 1 : 0, isSame ? 0.25 : 0.15).Start();
    voice_.Set(emotion_, personId_);
}

void PersonInfo::SetName(const std::string& name, float fontSize) {
    nameLabel->Object().Parent()->SetActive(!name.empty());
    if (name.empty()) return;
    // BeginToLeave fades the label and KillTweens doesn't cover it, so its tween ends here before
    // the name is made opaque again.
    Tweens::Get().Stop(*nameLabel);
    nameLabel->SetAlpha(1);
    nameLabel->SetText(name);
    nameLabel->SetFontSize(fontSize);
}

Ref<Sprite> PersonInfo::GetPortrait(const std::string& personId, DialogEmotion emotion) {
    return SpriteStore::GetSprite(personId + std::string(EnumName(emotion)));
}

void PersonInfo::SetSprite(Ref<Sprite> sprite) {
    Show(*image, sprite);
    imageFadeOut->SetEnabled(false);
}

void PersonInfo::CrossFadeSprite(Ref<Sprite> sprite, Color color) {
    KillTweens();
    imageFadeOut->SetEnabled(true);
    // The upper image takes over the look and colour of this very moment, even in the middle of a
    // tween, so nothing jumps when the new look goes in underneath.
    Show(*imageFadeOut, image->GetSprite());
    imageFadeOut->SetColor(image->GetColor());
    Show(*image, sprite);
    ColorTo(*image, color, PassageSeconds).Start();
    ColorTo(*imageFadeOut, color.WithAlpha(0), PassageSeconds)
        .OnComplete({this, [this] { imageFadeOut->SetEnabled(false); }})
        .Start();
}

// The look that goes goes on going.
void PersonInfo::TweenColor(Color color, double seconds) {
    ColorTo(*image, color, seconds).Start();
    ColorTo(*imageFadeOut, color.WithAlpha(0), seconds).Start();
}

void PersonInfo::KillTweens() {
    for (Tracked* const each : std::initializer_list<Tracked*>{image.Get(), imageFadeOut.Get(), ribbon.Get()})
        Tweens::Get().Stop(*each);
}

}  // namespace hearth
