/*
 * Carries one award of an order to its place in the interface. SetRewardItem dresses a cell from
 * the pool, Drop lets it hop out, Move flies the body to Target, and Land, run when the flight
 * ends, returns the cell and has the top bar or the board's window catch up. The kind kept in
 * kind_ decides the picture, the target, the burst and what is refreshed.
 */
#include "board/screen/tasks/TaskRewardCell.h"

#include "board/screen/BoardItemAnimator.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/resources/AssetKinds.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TaskRewardCell);

namespace {

using Kind = AssetKind;

// Credits and experience turn in the air; these are the names of their effects.
std::string EffectOf(Kind kind, std::string_view what) {
    // Every kind but credits gives "Exp", so ask HasEffect first. Credits with "Rotating" make
    // "GemRotating".
    return (kind == Kind::CREDITS ? "Gem" : "Exp") + std::string(what);
}
bool HasEffect(Kind kind) {
    return kind == Kind::CREDITS || kind == Kind::EXPERIENCE;
}

}  // namespace

void TaskRewardCell::SetRewardItem(const QuestAward& award) {
    kind_ = award.assetKind;
    // In a reused cell the body is still where its last flight ended, at 0.6 of its size.
    body->SetLocalPosition({});
    body->SetLocalScale(1);
    // The old effect goes back to its own pool before the reference is overwritten, else it would
    // stay on the body beside the new picture.
    if (iconRotating_) iconRotating_->Get<PooledObject>()->Return();
    iconRotating_ =
        HasEffect(kind_) ? GuiConfigsInfo::Instance().Vfx.Spawn(EffectOf(kind_, "Rotating"), body->Object()) : nullptr;
    icon->Object().SetActive(!HasEffect(kind_));
    if (kind_ != Kind::ITEM) {
        icon->SetSprite(InfoOf(kind_).priceIcon);
    } else if (const auto& item = GameRegister::Get<ResourceManager>().GetItemByKey(award.itemKey)) {
        icon->SetSprite(item->IconSprite());
    }
}

void TaskRewardCell::Drop(int index) {
    // An index beyond the list throws, and so does a negative one, which the cast turns into a
    // huge number.
    const Vector3 place = dropPositions.at(static_cast<std::size_t>(index))->Position();
    GameRegister::Get<BoardItemAnimator>().Fly(*body, UiUtils::ClampToScreen(*body, place, Screen::Get().CanvasScale()),
                                               nullptr);
}

Vector3 TaskRewardCell::Target() const {
    if (kind_ == Kind::CREDITS) return TopMenu::Get().creditsIcon->Position();
    if (kind_ == Kind::STARS) return TopMenu::Get().starsBtn->GetTransform().Position();
    if (kind_ == Kind::ENERGY) return TopMenu::Get().energyBtn->GetTransform().Position();
    if (kind_ == Kind::EXPERIENCE) return TopMenu::Get().userLevel->GetTransform().Position();
    // Whatever has no place in the top bar above, items among them, goes to the reward slot.
    return MergeMenu::Get().RewardSlot->GetTransform().Position();
}

void TaskRewardCell::Move() {
    // The body is squashed until 0.1 seconds, stretched until 0.2 and shrinks until 0.5. The
    // flight waits 0.1 and takes 0.4, so both end together. The target is read now and not
    // followed if it moves.
    ScaleTo(*body, Vector3{1.1f, 0.75f, 1}, 0.1).Start();
    ScaleTo(*body, Vector3{0.8f, 0.9f, 1}, 0.1).Wait(0.1).Start();
    ScaleTo(*body, Vector3{0.6f, 0.6f, 1}, 0.3).Wait(0.2).Start();
    MoveTo(*body, Target(), 0.4)
        .Wait(0.1)
        .With(EaseKind::OutSine)
        .Snapped()
        .OnComplete({this, &TaskRewardCell::Land})
        .Start();
}

void TaskRewardCell::Land() {
    // kind_ is still needed below; only the next SetRewardItem overwrites it.
    if (const Ref<PooledObject> pooled = Object().Get<PooledObject>()) pooled->Return();
    MergeMenu& window = MergeMenu::Get();
    // The burst hangs on the parent of the board, not on this cell, which has just gone back to
    // its pool.
    if (HasEffect(kind_))
        GuiConfigsInfo::Instance().Vfx.SpawnFor(1, EffectOf(kind_, "Explosion"), Target(),
                                                *window.Board->Object().Parent());
    // The figures catch up on landing, when the award is seen to arrive. Stars and energy have no
    // step of their own here.
    if (kind_ == Kind::CREDITS) {
        TopMenu::Get().ResumeUpdateCredits();
        Sounds::Get().Play("CreditsDrop");
    } else if (kind_ == Kind::EXPERIENCE) {
        TopMenu::Get().UpdateUserLevel = true;
        TopMenu::Get().UpdateUserLevelPanel();
    } else if (kind_ == Kind::ITEM) {
        window.UpdateRewardSlot();
    }
}

}  // namespace hearth
