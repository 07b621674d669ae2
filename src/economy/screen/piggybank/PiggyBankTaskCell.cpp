/*
 * Shows the piggy bank among the orders and plays the arrival of what an order has put in. shown_
 * is the amount on display and may lag behind the bank: FlyIn animates the difference, and Rebuild
 * sets it level without any animation. FlyIn may hang movementContainer under the strip while the
 * cell itself stays in its place. MoveToCell then brings it home, called after the flight or from
 * OnDisabled.
 */
#include "economy/screen/piggybank/PiggyBankTaskCell.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/pools/ObjectPool.h"
#include "economy/rules/PiggyBankController.h"
#include "economy/screen/piggybank/PiggyBankPopup.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/HudVisibility.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PiggyBankTaskCell);

namespace {

constexpr double MoveDuration = 0.4, LabelSeconds = 1.5;
constexpr double SecondsToRead = 0.9;  // how much came, before the card leaves again
constexpr float LeastBar = 50, LabelStart = 138, LabelEnd = 230;

PiggyBankController& Bank() {
    return GameRegister::Get<PiggyBankController>();
}

// World coordinates, so that edges of objects under different parents can be compared.
float RightEdge(const RectTransform& rect) {
    return HudVisibility::GetWorldRect(rect).Max().x;
}

// How far the card reaches out of it.
float Beyond(const RectTransform& strip, const RectTransform& card) {
    // A card that ends at 1100 in a strip that ends at 1000 gives 100. Zero or less means that
    // nothing sticks out on the right; the left side isn't looked at.
    return RightEdge(card) - RightEdge(strip);
}

}  // namespace

void PiggyBankTaskCell::Rebuild() {
    Object().SetActive(Bank().IsAvailable());
    // FlyIn has to come before this, or it finds no difference and ends at once.
    shown_ = Bank().CurrentAmount();
    RefreshView();
}

void PiggyBankTaskCell::RefreshView() {
    const int maximum = Bank().Maximum();
    const bool isFull = shown_ >= maximum;
    UiUtils::SetWidth(progressIcon, PiggyBankPopup::BarWidth(shown_, fullWidth, LeastBar));
    progressTmp->SetText(Format("{0}/{1}", shown_, maximum));
    progressContainer->SetActive(!isFull);
    completeButton->SetActive(isFull);
    backIcon->SetSprite(isFull ? backCompleteSprite : backDefaultSprite);
    rewardIcon->SetSprite(PiggyBankPopup::PictureOf(shown_));
}

void PiggyBankTaskCell::OnClick() {
    Sounds::Get().Play("Click");
    Windows::Find<PiggyBankPopup>()->Show();
}

// Whoever fed it at the edge of the strip may have been stopped.
void PiggyBankTaskCell::OnDisabled() {
    if (movementContainer && !movementContainer->Object().IsBelow(Object())) MoveToCell();
}

// --- What an order has put in ---

Routine PiggyBankTaskCell::FlyIn(Vector3 from, RectTransform& strip) {
    // With 130 in the bank and 100 on display, 30 fly in.
    const int amount = Bank().CurrentAmount() - shown_;
    if (!IsActiveAndEnabled() || amount <= 0) co_return;
    const bool hasMoved = TryMoveToBorder(strip);
    // The flight sets off only when the card has had time to reach the edge.
    if (hasMoved) co_await Seconds(MoveDuration);
    const Action end{this, [this, hasMoved] {
                         // Whatever the flight has shown, the display ends at the bank's own
                         // amount.
                         Rebuild();
                         if (hasMoved) Wait::ForSeconds(SecondsToRead, {this, &PiggyBankTaskCell::MoveToCell});
                         PiggyBankPopup::ShowIfFull();
                     }};
    // Many small sums over each other can't be read.
    const auto countTogether = [this, amount, &strip, landed = std::make_shared<int>(0)](int share) {
        // With 30 in three shares of 10, the first two only add up and the third moves the bar.
        // The sum is shared, because the callback outlives this routine and its copies must count
        // together.
        if ((*landed += share) == amount) AnimateProgress(amount, strip);
    };
    TopMenu::Get().SeparateFlyCurrency(
        AssetKind::CREDITS, from, [icon = rewardIcon] { return icon->GetTransform().Position(); }, amount,
        &rewardIcon->GetTransform(), progressTmp, {this, countTogether}, end);
}

// Nothing rises when it has become full: then the button appears.
void PiggyBankTaskCell::AnimateProgress(int amount, const RectTransform& strip) {
    shown_ += amount;
    RefreshView();
    if (shown_ >= Bank().Maximum()) return;
    Text& label = pool->Get<Text>(true, &MergeMenu::Get().Flying->Object());
    // The label comes from a pool and may still carry the tweens, alpha and scale of its last use.
    Tweens::Get().Stop(label);
    Tweens::Get().Stop(label.GetTransform());
    label.SetAlpha(1);
    label.SetText(Format("+{0}", amount));
    label.GetTransform().SetLocalScale(1);
    // It goes along with the card, but not out of sight.
    const auto rise = [this, &label, &strip](float share) {
        const Vector2 place = movementContainer->ToWorld({0, Lerp(LabelStart, LabelEnd, share)});
        // While the card reaches 40 past the strip, the label is drawn 40 to the left. A card that
        // fits doesn't shift it.
        label.GetTransform().SetPosition(place - Vector2(std::max(0.0f, Beyond(strip, *movementContainer)), 0));
    };
    // Puts the label in place at once, without waiting for the first step of the tween.
    rise(0);
    Progress(label.GetTransform(), LabelSeconds, rise).Start();
    FadeTo(label, 0, LabelSeconds).Start();
    // The rise and the fade last just as long, so the label goes back when both are done.
    label.Object().Get<PooledObject>()->ReturnAfter(LabelSeconds);
}

bool PiggyBankTaskCell::TryMoveToBorder(RectTransform& strip) {
    const float beyond = Beyond(strip, *movementContainer);
    if (beyond <= 0) return false;
    movementContainer->Object().SetParent(&strip.Object(), true);
    movementContainer->Object().Get<CanvasGroup>()->SetBlocksPointer(false);  // it lies over the next order
    Tweens::Get().Stop(*movementContainer);
    // Going left by the overhang brings the right edges together: from 900 with 100 beyond, the
    // card goes to 800.
    MoveXTo(*movementContainer, movementContainer->Position().x - beyond, MoveDuration)
        .With(EaseKind::InOutSine)
        .Start();
    return true;
}

void PiggyBankTaskCell::MoveToCell() {
    // The target is read once, at the start. Zeroing the local position under the cell at the end
    // makes up for a cell that has moved meanwhile, and only then does the card block the pointer
    // again.
    MoveXTo(*movementContainer, GetTransform().Position().x, MoveDuration)
        .With(EaseKind::InOutSine)
        .OnComplete({this,
                     [this] {
                         movementContainer->Object().SetParent(&Object());
                         movementContainer->SetLocalPosition({});
                         movementContainer->SetLocalScale(1);
                         movementContainer->Object().Get<CanvasGroup>()->SetBlocksPointer(true);
                     }})
        .Start();
}

}  // namespace hearth
