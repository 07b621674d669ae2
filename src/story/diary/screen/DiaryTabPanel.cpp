/*
 * Shows the diary as an album: a strip of small photos, the chosen one large with its texts, and
 * arrows. entries_ holds the unlocked keys from the oldest on and photos_ the widgets, so one
 * index serves for both. Opening the album or choosing a photo leads to ReadSelected, which holds
 * the counters of the top menu and asks the server; after that the award flies and OnRewardFlown
 * lets the counters go. isReading_ marks the wait for the server and isRewarding_ the flight.
 */
#include "story/diary/screen/DiaryTabPanel.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "data/resources/AssetKinds.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "story/diary/screen/DiarySmallPhoto.h"
#include "story/diary/screen/TasksBox.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DiaryTabPanel);

namespace {

constexpr float Tilt = 2;  // of the small photos, to one side and the other
constexpr float Larger = 1.15f;
constexpr float RibbonUp = 13, RibbonDown = 8;

DiaryService& Diary() {
    return GameRegister::Get<DiaryService>();
}

Ref<Sprite> AwardOf(const DiaryKey& key) {
    const DiaryConfigRecord* const moment = Diary().FindResource(key);
    const auto awards = RewardPresentation::ParseRewards(moment ? moment->awardStr : "");
    return awards.empty() ? nullptr : SpriteStore::GetSprite(RewardPresentation::GetIconKey(awards.front()));
}

}  // namespace

bool DiaryTabPanel::IsValid() const {
    // Records whose event hasn't happened count too, so the album can be valid with nothing
    // unlocked, and what follows has to cope with empty entries_.
    return Diary().GetRecordCount() > 0;
}

void DiaryTabPanel::OpenAt(const DiaryKey& photo) {
    const std::vector<DiaryKey> photos = Diary().GetUnlockedKeys();
    const auto found = std::ranges::find(photos, photo);
    // Only the index is kept; Prepare marks the photo in the strip and so has to come afterwards.
    // A photo that isn't unlocked leaves the choice as it was.
    if (found != photos.end()) selectedIndex_ = static_cast<int>(found - photos.begin());
}

void DiaryTabPanel::Prepare() {
    // The order matters: the widgets must be there to be filled, and entries_ must be fresh before
    // Select looks up the chosen key.
    RebuildPhotos();
    RefreshPhotos();
    Select(selectedIndex_);
    ResetAppearance();
}

// --- What is shown ---

// There is a place for each photo that can be.
void DiaryTabPanel::RebuildPhotos() {
    const std::size_t count = Diary().GetDiaryResources().size();
    // With the same count the widgets stay, since RefreshPhotos fills them anew anyway.
    if (photos_.size() == count) return;
    SceneObject& strip = scrollRect->Content()->Object();
    for (const Ref<SceneObject>& child : strip.ChildrenNow()) child->Destroy();
    photos_.clear();
    for (std::size_t i = 0; i < count; ++i) {
        const auto photo = Instantiate(*photoPrefab, &strip).Get<DiarySmallPhoto>();
        photo->OnClick = {this, [this, i] { SelectByUser(static_cast<int>(i)); }};
        photo->GetTransform().SetLocalRotation(i % 2 == 0 ? Tilt : -Tilt);
        photos_.push_back(photo);
    }
    // ScrollTargetX works with the positions of the photos, so they have to be laid out.
    RebuildLayout(strip);
}

void DiaryTabPanel::RefreshPhotos() {
    entries_ = Diary().GetUnlockedKeys();
    // With ten widgets and three unlocked keys, 0 to 2 get their photo and 3 to 9 are shown as
    // missing.
    for (std::size_t i = 0; i < photos_.size(); ++i) {
        if (i >= entries_.size()) {
            photos_[i]->SetMissing();
            continue;
        }
        const DiaryKey& key = entries_[i];
        photos_[i]->Set(Diary().IsRead(key), SpriteStore::GetSprite(key.Text()), AwardOf(key));
    }
}

void DiaryTabPanel::UpdateMainPhoto() {
    const DiaryKey* const key = Selected();
    const std::string term = key ? "Diary/diary." + key->Text() : "";
    ribbonText->SetText(key ? LocalizedText::Localize(term + ".name") : "");
    description->SetText(key ? LocalizedText::Localize(term + ".description") : "");
    mainPhoto->SetSprite(key ? SpriteStore::GetSprite(key->Text()) : nullptr);
    debugId->Object().SetActive(GameSettings::MainServer.IsTest());
    if (key) {
        const DateTime since{std::chrono::seconds(Diary().GetEventDate(*key).value_or(0))};
        debugId->SetText(Format("{0} {1:yyyy-MM-dd HH:mm:ss}", key->Text(), since));
    }
}

void DiaryTabPanel::UpdateArrows() {
    const bool isAwake = !ContentAnimating();
    const bool hasLeft = isAwake && selectedIndex_ > 0;
    // With three unlocked and index 2 chosen, 2 + 1 < 3 fails and the right arrow goes dead.
    const bool hasRight = isAwake && selectedIndex_ + 1 < static_cast<int>(entries_.size());
    arrowActiveLeft->SetActive(hasLeft);
    arrowDisLeft->SetActive(!hasLeft);
    arrowActiveRight->SetActive(hasRight);
    arrowDisRight->SetActive(!hasRight);
}

// --- Choosing one ---

const DiaryKey* DiaryTabPanel::Selected() const {
    // A negative index becomes a huge one and fails the comparison, so it gives null as well. The
    // result points into entries_ and is stale after the next RefreshPhotos.
    const auto index = static_cast<std::size_t>(selectedIndex_);
    return index < entries_.size() && index < photos_.size() ? &entries_[index] : nullptr;
}

void DiaryTabPanel::SelectByUser(int index) {
    if (ContentAnimating()) return;
    Sounds::Get().Play("Click");
    // Checked after the sound, so a press on a place without a photo still clicks.
    if (index < 0 || index >= static_cast<int>(std::min(entries_.size(), photos_.size()))) return;
    // Has to come before the scrolling, because ScrollTargetX goes by selectedIndex_.
    Select(index);
    AnchoredMoveXTo(*scrollRect->Content(), ScrollTargetX(), 0.1).Start();
    ReadSelected();
}

void DiaryTabPanel::Select(int index) {
    selectedIndex_ = index;
    UpdateMainPhoto();
    UpdateArrows();
    for (std::size_t i = 0; i < photos_.size(); ++i) photos_[i]->Select(static_cast<int>(i) == index && Selected());
}

// Where the strip has to be for the chosen photo to be seen.
float DiaryTabPanel::ScrollTargetX() const {
    const RectTransform& strip = *scrollRect->Content();
    const float x = strip.AnchoredPosition().x, width = scrollRect->Viewport().Width();
    if (!Selected()) return x;
    constexpr float margin = 10;
    const RectTransform& photo = photos_[static_cast<std::size_t>(selectedIndex_)]->Rect();
    // Measured from the strip's left edge. Take a view 300 wide, a photo 80 wide, so half is 50,
    // and x at -100, which shows 100 to 400. A middle of 120 begins at 70, too far left, and gives
    // -70; a middle of 380 ends at 430 and gives -130; a middle of 200 is in view and leaves x at
    // -100.
    const float middle = photo.LocalPosition().x - strip.LocalBox().min.x, half = photo.Width() / 2 + margin;
    if (middle - half < -x) return half - middle;
    return std::min(x, width - half - middle);
}

// --- The award ---

void DiaryTabPanel::HoldCounters(bool areHeld) const {
    const Ref<Hud> hud = GameRegister::Get<AppMenu>().Hud;
    if (!hud) return;
    TopMenu& top = *hud->topMenu;
    if (!areHeld) return top.ResumeAll();
    top.SuspendUpdateStars();
    top.SuspendUpdateCredits();
    top.SuspendUpdateEnergy();
}

void DiaryTabPanel::ReadSelected() {
    const DiaryKey* const key = Selected();
    if (!key || Diary().IsRead(*key)) return;
    // Set before the request, because MarkRead may fail at once and OnReadFail does nothing
    // without the flag.
    isReading_ = true;
    UpdateArrows();
    // Held before asking: the answer applies the new profile before the award has flown, and the
    // counters would run ahead of it.
    HoldCounters(true);
    Diary().MarkRead(*key, {this, &DiaryTabPanel::OnReadSuccess}, {this, &DiaryTabPanel::OnReadFail});
}

void DiaryTabPanel::OnReadFail() {
    // Tests and clears in one step, so an answer that comes after the album was closed doesn't let
    // go of the counters again.
    if (!std::exchange(isReading_, false)) return;
    UpdateArrows();
    HoldCounters(false);
    LogWarning("Fail Read");
}

void DiaryTabPanel::OnReadSuccess(const Award& award) {
    if (!std::exchange(isReading_, false)) return;  // it was closed meanwhile
    // Takes over from isReading_, and OnRewardFlown does nothing without it, even when there is no
    // award to fly.
    isRewarding_ = true;
    if (award)
        StartRoutine(FlyReward(*award));
    else
        OnRewardFlown();
}

Routine DiaryTabPanel::FlyReward(GenericAwardStructure award) {
    // Choosing is blocked while the award is under way, so the index still means the photo that
    // was read.
    const DiarySmallPhoto& photo = *photos_[static_cast<std::size_t>(selectedIndex_)];
    const Image& icon = *photo.reward;
    ScaleTo(icon.GetTransform(), 1.2f, 0.35).Start();
    co_await Seconds(0.35);
    ScaleTo(icon.GetTransform(), 1, 0.2).Start();
    co_await Seconds(0.2);
    // The icon has swelled to 1.2 and back by now, 0.55 seconds in; the plate fades while the
    // award is on its way.
    FadeTo(*photo.rewardPlate, 0, 1).Start();
    if (award.assetKind == AssetKind::ITEM)
        Windows::Find<TasksBox>()->FlyRewards(award.assetKind, icon);
    else
        TopMenu::Get().DropAward(award, icon.GetTransform().Position(), {this, &DiaryTabPanel::OnRewardFlown});
    // Others don't say when they have arrived.
    if (!InfoOf(award.assetKind).isCounted) OnRewardFlown();
}

void DiaryTabPanel::OnRewardFlown() {
    if (!std::exchange(isRewarding_, false)) return;
    // The photo counts as read by now, so this takes its award plate away for good.
    RefreshPhotos();
    UpdateArrows();
    HoldCounters(false);
}

// --- Coming and going ---

void DiaryTabPanel::OnEnabled() {
    StartRoutine(ShowAlbum());
}

void DiaryTabPanel::OnDisabled() {
    // The callbacks do nothing once the flags are cleared, so counters still held by a reading or
    // a flight have to be let go here.
    if (ContentAnimating()) HoldCounters(false);
    isReading_ = isRewarding_ = false;
}

void DiaryTabPanel::ResetAppearance() {
    paper->SetAlpha(0);
    paper->GetTransform().SetLocalScale(0.9f);
    for (const Ref<Image>& image : {mainPhoto, mainBorder}) {
        image->SetAlpha(0);
        image->GetTransform().SetLocalScale(Larger);
    }
    arrows->SetAlpha(0);
    arrows->GetTransform().SetLocalScale(Larger);
    ribbon->SetAlpha(0);
    ribbon->Rect().SetAnchoredPosition({0, RibbonUp});
    ribbonText->SetAlpha(0);
    description->SetAlpha(0);
    scrollContentCanvasGroup->SetAlpha(0);
    // The strip starts outside its edges in ShowAlbum, and nothing may pull it back until it has
    // arrived.
    scrollRect->SetMovement(ScrollMovement::Free);
}

// Counted from the start, the paper comes at 0.2 seconds, the large photo at 0.3, the ribbon sinks
// from 0.4 and the strip slides in from 0.5 to 0.85. At 1.0 scrolling is elastic again and the
// chosen photo is read.
Routine DiaryTabPanel::ShowAlbum() {
    RefreshPhotos();
    UpdateMainPhoto();
    ResetAppearance();
    // The margin would push the first photo away from the edge: with a middle of 40 and a half of
    // 50 the target is 10, which is cut to 0.
    const float target = std::min(ScrollTargetX(), 0.f);
    RectTransform& strip = *scrollRect->Content();
    // One view's width to the right of its target, so the strip slides in from outside.
    strip.SetAnchoredPosition({target + scrollRect->Viewport().Width(), strip.AnchoredPosition().y});
    co_await Seconds(0.2);
    FadeTo(*paper, 1, 0.3).Start();
    ScaleTo(paper->GetTransform(), 1, 0.3).Start();
    co_await Seconds(0.1);

    const auto scale = [this](float size, double seconds) {
        for (const Component* const each :
             std::initializer_list<const Component*>{mainPhoto.Get(), mainBorder.Get(), arrows.Get()})
            ScaleTo(each->GetTransform(), size, seconds).Start();
    };
    for (const Ref<Image>& image : {mainPhoto, mainBorder}) FadeTo(*image, 1, 0.2).Start();
    FadeTo(*arrows, 1, 0.2).Start();
    scale(0.98f, 0.3);
    FadeTo(*description, 1, 0.1).Start();
    FadeTo(*ribbon, 1, 0.2).With(EaseKind::OutCubic).Start();
    FadeTo(*ribbonText, 1, 0.1).Start();
    co_await Seconds(0.1);
    AnchoredMoveYTo(ribbon->Rect(), RibbonDown, 0.3).Start();
    co_await Seconds(0.1);

    FadeTo(*scrollContentCanvasGroup, 1, 0.2).Start();
    AnchoredMoveXTo(strip, target, 0.35).Start();
    co_await Seconds(0.1);
    // The shrinking to 0.98 has just ended, and this last bit back to 1 makes it settle.
    scale(1, 0.1);
    co_await Seconds(0.4);
    scrollRect->SetMovement(ScrollMovement::Elastic);
    // Only now, so that the award doesn't fly before its photo can be seen. One that is already
    // read asks for nothing.
    ReadSelected();
}

}  // namespace hearth
