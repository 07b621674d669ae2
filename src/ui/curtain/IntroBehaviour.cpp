/*
 * Runs the start curtain: a bar that grows over a given time, the player's id, and a plea for
 * patience that fades in late. Showing starts these tweens, and hiding ends them, fades everything
 * out and finally destroys the object and frees its pictures.
 */
#include "ui/curtain/IntroBehaviour.h"

#include <vector>

#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/system/Application.h"
#include "engine/system/Preferences.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(IntroBehaviour);

namespace {

constexpr const char* ProfileIdKey = "ProfileId";
constexpr double FadeDuration = 1, TextFadeDuration = 0.2, PleaseWaitDelay = 30;

}  // namespace

void IntroBehaviour::OnBuilt() {
    id_->SetEnabled(false);
    pleaseWaitTitle_->SetAlpha(0);
    pleaseWaitDescription_->SetAlpha(0);
}

void IntroBehaviour::Show(double duration) {
    Object().SetActive(true);
    RectTransform& bar = progress_->Rect();
    // The bar's offset is taken off on both sides: a frame 400 wide with an offset of 10 leaves
    // 380 to fill.
    const float full = progressBar_->Rect().Width() - 2 * bar.AnchoredPosition().x;
    bar.SetSizeDelta({0, bar.SizeDelta().y});
    WidthTo(bar, full, duration).With(EaseKind::Linear).Unscaled().Start();
    // The id saved by InitId in an earlier run can be shown before the profile is there. It is
    // empty when none was saved.
    if (const std::string id = Preferences::Get().Text(ProfileIdKey); !id.empty()) ShowId(id);
    AskForPatienceLater();
}

void IntroBehaviour::AskForPatienceLater() {
    // The delay counts from this call, so after an answered question the player has another 30
    // seconds before the words appear.
    for (const Ref<Text>& text : {pleaseWaitTitle_, pleaseWaitDescription_})
        FadeTo(*text, 1, TextFadeDuration).Wait(PleaseWaitDelay).Start();
}

void IntroBehaviour::SetAwaitsPlayer(bool isAwaited) {
    if (!isAwaited) return AskForPatienceLater();
    for (const Ref<Text>& text : {pleaseWaitTitle_, pleaseWaitDescription_}) {
        // Stopped first, or a fade still waiting would bring the words back over the question.
        Tweens::Get().Stop(*text);
        text->SetAlpha(0);
    }
}

void IntroBehaviour::ShowId(const std::string& id) {
    id_->SetEnabled(true);
    id_->SetText("ID: " + id);
}

void IntroBehaviour::InitId(const std::string& id) {
    ShowId(id);
    Preferences::Get().SetText(ProfileIdKey, id);
    Preferences::Get().Save();
}

void IntroBehaviour::AddMessage(const std::string& text) {
    id_->SetEnabled(true);
    id_->SetText(id_->GetText() + "\n " + text);
}

void IntroBehaviour::Hide() {
    // Brings the bar to its full width before it fades, however early the game is ready.
    Tweens::Get().Complete(progress_->GetTransform());
    for (const Ref<Graphic>& graphic :
         std::initializer_list<Ref<Graphic>>{progress_, progressBar_, id_, pleaseWaitTitle_, pleaseWaitDescription_}) {
        // Ends a fade that still waits, so that the plea for patience can't appear while the
        // curtain leaves.
        Tweens::Get().Stop(*graphic);
        FadeTo(*graphic, 0, TextFadeDuration).Start();
    }
    FadeTo(*blackScreen_, 0, FadeDuration).Start();
    FadeTo(*introScreen_, 0, FadeDuration).Unscaled().OnComplete({this, &IntroBehaviour::Vanish}).Start();
}

// Its pictures are the largest of all, and not seen again in this run.
void IntroBehaviour::Vanish() {
    // The pictures are gathered before the object is destroyed, since they can't be found through
    // it afterwards, and unloaded only once the images that show them are told to go.
    std::vector<Ref<Sprite>> pictures;
    for (const Ref<Image>& image : introScreen_->Object().GetAllBelow<Image>())
        if (const Ref<Sprite> picture = image->GetSprite()) pictures.push_back(picture);
    Object().Destroy();
    for (const Ref<Sprite>& picture : pictures) picture->Unload();
    Application::Get().ReturnMemory();
}

}  // namespace hearth
