/*
 * Runs one floating bubble from SetItem to Dispose. The item itself stays in CurrentBoardContext
 * and is looked up by uid_ when needed. The physics body moves the bubble under pushes, the finger
 * moves it while the body is frozen, and once it is slow OnFrame stops it and lets the inner
 * container bob. OnFrame also measures the speed used to shove other bubbles and saves the place
 * from time to time. After Dispose the flag isDisposed_ keeps taps, drags, saves and bobbing from
 * starting again.
 */
#include "board/screen/bubbles/BubbleFloatingCell.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/bubbles/BubbleKicker.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/resources/BubbleResource.h"
#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Preferences.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BubbleFloatingCell);

namespace {

constexpr double TapSeconds = 0.3, SecondsBetweenSaves = 1;
constexpr float RestSpeed = 5;
constexpr float BobHeight = 30;
constexpr double BobSeconds = 1.5;
constexpr Color CreditsColor{0.62f, 0.86f, 1};

// What is in a bubble; an item that no bubble of the configuration describes is a plain item.
BubbleContentType ContentOf(const GridItem& item) {
    const auto kind = item.BubbleRes();
    return kind ? kind->contentType : BubbleContentType::ITEMS;
}

}  // namespace

Shared<GridItem> BubbleFloatingCell::Item() const {
    for (const Shared<GridItem>& bubble : GameRegister::Get<CurrentBoardContext>().Bubbles())
        if (bubble && bubble->uid == uid_) return bubble;
    return nullptr;
}

void BubbleFloatingCell::SetItem(int uid, Callback<void(int)> onSelect) {
    uid_ = uid;
    onSelect_ = std::move(onSelect);
    isDisposed_ = isDragging_ = hasMoved_ = false;
    untilSave_ = 0;
    lastPosition_ = GetTransform().Position().Flat();
    StopBobbing();
    Body().SetFrozen(false);
    Body().SetEnabled(false);  // until it has been put into its place: on its way there it would push others aside
    // Fades left over from Dispose would go on changing the pictures of the new item.
    for (const Ref<Image>& picture : {icon, glow, skin}) Tweens::Get().Stop(*picture);
    Tweens::Get().Stop(icon->GetTransform());
    if (const Shared<GridItem> item = Item()) ShowContent(*item);
}

void BubbleFloatingCell::ShowContent(const GridItem& item) {
    ShowTimer(item);
    UiUtils::SetParentActive(timer, true);
    icon->SetColor(White);
    icon->GetTransform().SetLocalScale(1);
    glow->SetAlpha(0.55f);
    skin->SetColor(ContentOf(item) == BubbleContentType::CREDITS ? CreditsColor : White);
    adsIcon->SetActive(item.isAdsRely);
    animator->Restart();
    if (ContentOf(item) == BubbleContentType::OFFERS) {
        icon->SetSprite(offerSprite);
        icon->SetNativeSize();
        icon->GetTransform().SetLocalPosition({});
        return;
    }
    const IconSettingRecord setting =
        GuiConfigsInfo::Instance().GridIconSettingsConfig.GetIconSetting(item.ItemRes->iconKey);
    icon->SetSprite(setting.icon);
    icon->Rect().SetSizeDelta(setting.iconSize);
    icon->GetTransform().SetLocalPosition(setting.iconLocalPosition);
}

void BubbleFloatingCell::ShowTimer(const GridItem& item) {
    const auto kind = item.BubbleRes();
    const float left = static_cast<float>(item.onRechargeTill - GameRegister::Get<ServerClock>().Now());
    // With expireSeconds 60 and 45 left the share is 0.75. It is capped at 0.96, which is also
    // shown when there is no bubble record, and the lower limit of 1 second prevents a division by
    // zero.
    timer->SetFillShare(std::min(kind ? left / static_cast<float>(std::max(kind->expireSeconds, 1)) : 1, 0.96f));
}

void BubbleFloatingCell::UpdateView() {
    if (const Shared<GridItem> item = Item()) ShowTimer(*item);
}

// --- Where the player left it ---

std::string BubbleFloatingCell::PositionKey() const {
    return "BubbleLocalPos" + std::to_string(uid_);
}

void BubbleFloatingCell::SavePosition() const {
    // Dispose has deleted the entry, and a late save, such as from OnEndDrag, would bring it back.
    if (isDisposed_) return;
    const Vector3 place = GetTransform().LocalPosition();
    Preferences::Get().SetText(PositionKey(), ToText(place.x) + ":" + ToText(place.y));
    Preferences::Get().Save();
}

bool BubbleFloatingCell::LoadPosition() {
    const std::string text = Preferences::Get().Text(PositionKey());
    const std::vector<std::string_view> parts = Split(text, ':');
    // An absent or broken entry does not split into two parts. The bubble is moved only if both
    // numbers parse; on false the caller must find a place for it.
    if (parts.size() != 2) return false;
    const std::optional<float> x = ParseFloat(parts[0]), y = ParseFloat(parts[1]);
    if (x && y) GetTransform().SetLocalPosition({*x, *y});
    return x && y;
}

// --- The finger ---

void BubbleFloatingCell::OnPointerDown(const PointerEvent&) {
    tapUntil_ = Clock::Get().UnscaledTime() + TapSeconds;
}

void BubbleFloatingCell::OnPointerUp(const PointerEvent& event) {
    // Only a short touch pushes: pressed at 10.0, it must be released before 10.3.
    if (event.isCancelled || isDisposed_ || Clock::Get().UnscaledTime() >= tapUntil_) return;
    const Shared<GridItem> item = Item();
    if (item && ContentOf(*item) == BubbleContentType::OFFERS)
        return GameRegister::Get<BoardController>().ReleaseBubble(uid_, "", true);

    // Ends a punch still running, so that the next starts from scale 1 and quick taps do not add
    // up.
    Tweens::Get().Stop(GetTransform());
    GetTransform().SetLocalScale(1);
    PunchScale(GetTransform(), {0.2f, 0.2f, 0.2f}, 1, 5).Start();
    const Vector2 way = GetTransform().Position().Flat() - event.place;
    const float length = way.Length();
    // Pushes away from the finger with a random force of 9 to 12: for way (3, 4), length 5 and
    // force 10 the push is (6, 8). A touch at the very centre gives no direction and would divide
    // by zero.
    if (length > 1e-5f) Body().Push(way * (std::min(MaxForce, Random::Get().Float(9, 12)) / length));
}

void BubbleFloatingCell::OnPointerClick(const PointerEvent&) {
    if (isDisposed_) return;
    Pointers::Get().ForgetTap();
    if (MergeMenu::Get().SelectedBubbleUid() != uid_) {
        Sounds::Get().Play("Click");
        Tweens::Get().Complete(icon->GetTransform());
        icon->GetTransform().SetLocalScale(1);
        PunchScale(icon->GetTransform(), {0.1f, 0.1f, 0.1f}, 1.5, 4).Start();
    }
    onSelect_.CallIfAlive(uid_);
}

void BubbleFloatingCell::OnBeginDrag(const PointerEvent&) {
    if (isDisposed_) return;
    Object().SetLastSibling();
    onSelect_.CallIfAlive(uid_);
    isDragging_ = true;
    // Frozen, so that physics does not pull it from the finger; OnEndDrag undoes this.
    Body().SetFrozen(true);
}

// Only the finger keeps to the layer.
void BubbleFloatingCell::OnDrag(const PointerEvent& event) {
    if (!isDragging_) return;
    const RectTransform& layer = Object().Parent()->Rect();
    const Box room = layer.LocalBox().Moved(layer.WorldMatrix());
    // Half the body's size keeps the whole bubble inside: in a layer from 0 to 100, a bubble 20
    // wide has its centre between 10 and 90. If it is larger than the layer, high falls below low,
    // and the max keeps the clamp range valid.
    const Vector2 half = Body().Bounds().size * 0.5f, low = room.min + half, high = room.Max() - half;
    GetTransform().SetPosition({std::clamp(event.place.x, low.x, std::max(low.x, high.x)),
                                std::clamp(event.place.y, low.y, std::max(low.y, high.y))});
}

void BubbleFloatingCell::OnEndDrag(const PointerEvent&) {
    isDragging_ = false;
    SavePosition();
    Body().SetFrozen(false);
}

void BubbleFloatingCell::OnTouchBegun(PhysicsBody&, PhysicsBody& other) {
    if (isDragging_ && other.Object().Get<BubbleFloatingCell>())
        BubbleKicker::Shove(GetTransform().Position().Flat(), speed_, other);
}

// --- Its life ---

void BubbleFloatingCell::OnFrame() {
    // Ends the pause begun in SetItem, which lasts until the first frame.
    Body().SetEnabled(true);
    const Vector2 place = GetTransform().Position().Flat();
    speed_ = (place - lastPosition_).Length();
    lastPosition_ = place;
    untilSave_ -= Clock::Get().Step();
    if (speed_ >= 1e-5f) hasMoved_ = true;
    // Saves at most once a second here, and only after a move; during a drag it waits for
    // OnEndDrag.
    if (untilSave_ <= 0 && !isDragging_ && hasMoved_) {
        untilSave_ = SecondsBetweenSaves;
        hasMoved_ = false;
        SavePosition();
    }
    if (isDragging_ || Body().Velocity().Length() >= RestSpeed) return;
    Body().SetVelocity({});
    // Called on every slow frame; isFloating_ lets only the first one start the tweens.
    Bob();
}

void BubbleFloatingCell::Bob() {
    if (isFloating_ || isDisposed_) return;
    isFloating_ = true;
    container->SetLocalPosition({});
    // Goes to 15 in 0.75 s, then swings between 15 and -15, 1.5 s each way. Only the container
    // moves, so the bob affects neither speed_ nor the saved place.
    LocalMoveYTo(*container, BobHeight / 2, BobSeconds / 2).Start();
    LocalMoveYTo(*container, -BobHeight / 2, BobSeconds)
        .With(EaseKind::InOutSine)
        .Wait(BobSeconds / 2)
        .Loop(-1, LoopKind::ThereAndBack)
        .Start();
}

void BubbleFloatingCell::StopBobbing() {
    isFloating_ = false;
    Tweens::Get().Stop(*container);
    container->SetLocalPosition({});
}

void BubbleFloatingCell::Dispose(bool success) {
    Sounds::Get().Play(success ? "BubbleDisappearSuccess" : "BubbleDisappear");
    StopBobbing();
    Tweens::Get().Stop(GetTransform());
    GetTransform().SetLocalScale(1);
    animator->SetTrigger("Burst");
    UiUtils::SetParentActive(timer, false);
    adsIcon->SetActive(false);
    if (success) {
        icon->SetAlpha(0);
    } else {
        FadeTo(*icon, 0, 0.3).Start();
        ScaleTo(icon->GetTransform(), 1.5f, 0.3).Start();
    }
    FadeTo(*glow, 0, 0.2).Start();
    // A finger still on the bubble has no more effect, as OnDrag checks this flag.
    isDragging_ = false;
    isDisposed_ = true;
    Preferences::Get().Delete(PositionKey());
    Preferences::Get().Save();
    MergeMenu::Get().OnBubbleDispose(uid_);
}

}  // namespace hearth
