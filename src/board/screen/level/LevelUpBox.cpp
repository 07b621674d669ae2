/*
 * Shows the progress to the next level and carries out the step to it. A tap or the automatic
 * timer sends one request. The response updates the profile, tasks and catalog first, and then a
 * routine plays the celebration, flies the gifts away and brings in the next ones. isBusy_ covers
 * that whole stretch: it holds off Refresh, further requests and closing by button, so the old
 * gifts stay on screen until they have flown. An error clears it and redraws the window.
 */
#include "board/screen/level/LevelUpBox.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/FlyRewards.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/NumberUtils.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "data/sync/TaskService.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Term.h"
#include "engine/ui/Text.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "services/rules/analytics/MarketingAnalytics.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"
#include "ui/helpers/Vfx.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/MergeButton.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LevelUpBox);

namespace {

constexpr float BarWidth = 590;
constexpr float SleepingCaption = 180 / 255.0f;

PlayerProfile& Player() {
    return GameRegister::Get<PlayerProfile>();
}
LoadingOverlay& Overlay() {
    return GameRegister::Get<LoadingOverlay>();
}

// None after the highest one.
Shared<const LevelExpResource> NextLevel() {
    // The level after the current one holds both the experience needed and the gifts, so this one
    // lookup serves the bar, the button and the awards.
    return GameRegister::Get<ResourceManager>().GetLevel(Player().Level() + 1);
}

SceneObject& ObjectOf(const Ref<IRequirementListItem>& element) {
    return element.As<Component>()->Object();
}

}  // namespace

void LevelUpBox::Show(bool autoLevelUp) {
    // Cleared before Refresh, which does nothing while busy. StopRoutines ends a celebration left
    // from an earlier showing.
    isBusy_ = false;
    StopRoutines();
    Open();
    Refresh();
    MergeMenu::Get().SellPendingItem();
    if (!autoLevelUp || !TopMenu::Get().CanLevelUp) return;
    // The button sleeps during the delay, so the player sees the full bar before the level is
    // asked for.
    levelUpButton->SetInteractable(false);
    Wait::ForSeconds(1.5, {this, [this] {
                               // The window may have been closed within those 1.5 seconds.
                               if (IsActiveAndEnabled()) HandleLevelUpClick();
                           }});
}

void LevelUpBox::HandleCancelClick() {
    if (!isBusy_) Hide();
}

void LevelUpBox::OnEnabled() {
    PopupWindow::OnEnabled();
    GameRegister::Get<Session>().ProfileUpdated.Add(this, &LevelUpBox::OnProfileUpdated);
    GameRegister::Get<NetworkMonitor>().StateChanged.Add(this, &LevelUpBox::OnNetworkStateChanged);
}

void LevelUpBox::OnDisabled() {
    GameRegister::Get<Session>().ProfileUpdated.Remove(this, &LevelUpBox::OnProfileUpdated);
    GameRegister::Get<NetworkMonitor>().StateChanged.Remove(this, &LevelUpBox::OnNetworkStateChanged);
    PopupWindow::OnDisabled();
}

// --- What it shows ---

void LevelUpBox::Refresh() {
    if (isBusy_) return;
    UpdateLevelTexts();
    // Experience can exceed what the level needs, and the bar mustn't outgrow its 590 units.
    UiUtils::SetWidth(experienceProgressbar, std::min(ExperienceShare(), 1.0f) * BarWidth);
    // Full scale is set again, since a celebration that was cut short may have left gifts shrunk
    // or enlarged.
    for (const Ref<SceneObject>& element : ShowNextAwards()) element->GetTransform().SetLocalScale(1);
    UpdateButton();
    UpdateCaptions();
}

void LevelUpBox::UpdateCaptions() {
    title->SetTerm("LevelUpTitle");
    caption->SetTerm(NextLevel() ? "LevelUpBrings" : "LevelUpHighest");
    celebration->SetActive(false);
}

float LevelUpBox::ExperienceShare() const {
    const auto next = NextLevel();
    // With 150 of 200 the share is 0.75, and with 300 it is 1.5, as nothing is capped here. The
    // lower bound of 1 keeps a level that needs no experience from dividing by zero.
    return next ? static_cast<float>(Player().Exp()) / static_cast<float>(std::max(next->experience, 1)) : 1;
}

void LevelUpBox::UpdateLevelTexts() {
    userLevel->SetText(std::to_string(Player().Level()));
    userExpr->SetText(std::to_string(NumberUtils::wholeProduct(ExperienceShare(), 100)) + " %");
}

void LevelUpBox::OnNetworkStateChanged(NetworkStateEventArgs) {
    UpdateButton();
}

void LevelUpBox::UpdateButton() {
    // There must be a next level and enough experience for it, with no request or celebration
    // under way, no loading overlay and a reachable server.
    const bool canLevelUp = NextLevel() && ExperienceShare() >= 1 && !isBusy_ && !Overlay().IsShown() &&
                            GameRegister::Get<NetworkMonitor>().IsServerReachable();
    levelUpButton->SetInteractable(canLevelUp);
    levelUpButton->text->SetAlpha(canLevelUp ? 1 : SleepingCaption);
    for (const Ref<SceneObject>& button : closeButtons) button->SetActive(!isBusy_);
    giftsGroup->SetBlocksPointer(!isBusy_);  // they fly past a finger that still taps on the button
}

// Those that are shown, in their places.
std::vector<Ref<SceneObject>> LevelUpBox::ShowNextAwards() {
    const auto next = NextLevel();
    const std::size_t count = next ? next->awards.size() : 0;
    std::vector<Ref<SceneObject>> shown;
    for (std::size_t i = 0; i < elements.size(); ++i) {
        SceneObject& object = ObjectOf(elements[i]);
        // A scale tween from the last flight must not go on working on an element that now shows
        // another gift.
        Tweens::Get().Stop(object.GetTransform());
        object.SetActive(i < count);
        // Elements beyond the awards are hidden, and awards beyond the elements aren't shown.
        if (i >= count) continue;
        const QuestAward& award = next->awards[i];
        elements[i]->SetRewardItem(award, award.count, false, false);
        shown.push_back(&object);
    }
    // The row is laid out anew because the number of active elements may have changed.
    if (!elements.empty()) RebuildLayout(*ObjectOf(elements.front()).Parent());
    return shown;
}

// --- A new level ---

void LevelUpBox::HandleLevelUpClick() {
    if (isBusy_) return;
    isBusy_ = true;  // the timer and a tap ask for one level together
    const auto ask = [] {
        const auto request = MakeShared<LevelUpRequest>();
        request->requestedLevel = Player().Level() + 1;
        return request;
    };
    AskServer<LevelUpResponse>(ask, {this, &LevelUpBox::OnLevelUpResponse}, {this, &LevelUpBox::Fail});
    // Comes after isBusy_ is set, so the button and the closing buttons go at once.
    UpdateButton();
}

void LevelUpBox::Fail(ServerResultCode code) {
    // Cleared first, or Refresh would return without waking the button.
    isBusy_ = false;
    Refresh();
    GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
}

void LevelUpBox::OnLevelUpResponse(const LevelUpResponse& response) {
    if (response.ResultCode() != ServerResultCode::OK) return Fail(response.ResultCode());
    if (!response.profile) return Fail(ServerResultCode::ERROR);  // nobody has a new level
    Sounds::Get().Play("NewLevel");
    // isBusy_ is still set, so a Refresh that comes meanwhile leaves the bar and the old gifts for
    // the animation.
    GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.profile, true);
    if (response.questTasks) GameRegister::Get<TaskService>().UpdateActiveTasks(*response.questTasks);
    if (response.productsCatalog) Player().ApplyProductsCatalog(*response.productsCatalog);
    GameRegister::Get<ShopScreens>().RefreshShop();
    // A closed window plays nothing. The profile is updated all the same, and isBusy_ waits for
    // the next Show to clear it.
    if (IsActiveAndEnabled())
        StartRoutine(PlayLevelUp(), {this, [this] {
                                         isBusy_ = false;
                                         UpdateButton();
                                     }});
    // Read after the profile has been applied, so this is the new level.
    const int level = Player().Level();
    MarketingAnalytics::SendLevelUpEvent(level);
    MarketingAnalytics::SendLevelUpMultiplesOfFiveEvent(level);
    MarketingAnalytics::SendSpecificLevelUpEvent(level);
    LevelUp.Raise();
}

// Stars burst out of the new number, and the gifts are its own.
void LevelUpBox::Celebrate() {
    // Written straight to the text because it carries the level number. UpdateCaptions puts the
    // usual term back later.
    title->Object().Get<Text>()->SetText(LocalizedText::Localize("LevelUpReached", std::to_string(Player().Level())));
    caption->SetTerm("LevelUpBrought");
    celebration->SetActive(true);
    if (const auto stars = GuiConfigsInfo::Instance().Vfx.SpawnAndPlay("LevelUpStars", *userLevelIcon))
        stars->SetSiblingIndex(0);  // behind the number
}

// The player has the new level already.
Routine LevelUpBox::PlayLevelUp() {
    // The bar still has its old width here, while the numbers already show the new level.
    UpdateLevelTexts();
    Celebrate();
    const auto punchLevel = [this] {
        PunchScale(userLevelIcon->GetTransform(), {0.3f, 0.3f, 0.3f}, 0.6, 5, 0.5f).Start();
    };
    punchLevel();
    // The bar moves to what is left for the following level, for example 0.25 * 590 = 147.5. If
    // that level is already reached too, it stays as it is.
    if (ExperienceShare() < 1) {
        WidthTo(experienceProgressbar->Rect(), ExperienceShare() * BarWidth, 1).OnComplete({this, punchLevel}).Start();
    }
    UpdateButton();
    co_await Seconds(0.2);

    // To where the player will find them.
    MergeMenu& board = MergeMenu::Get();
    const bool isOnBoard = board.IsActiveAndEnabled();
    // The tasks are scrolled to their start before the place the gifts fly to is looked up.
    if (isOnBoard) board.TasksPanel->ScrollTo(0, 0);
    SceneObject& target = PlaceOfInbox();
    std::vector<Ref<IRequirementListItem>> gifts = elements;
    // Inactive elements hold no gift of this level.
    std::erase_if(gifts, [](const auto& gift) { return !ObjectOf(gift).IsSelfActive(); });
    for (const auto& gift : gifts) ScaleTo(ObjectOf(gift).GetTransform(), 1.3f, 0.5).Start();
    co_await Seconds(0.5);

    for (const auto& gift : gifts) {
        Transform& moved = ObjectOf(gift).GetTransform();
        // What isn't an item goes to the top menu, which shows its own drop, so the element is
        // hidden at once. Items fly to the inbox and are hidden when they land.
        if (gift->GetAssetKind() != AssetKind::ITEM) {
            TopMenu::Get().DropAward(gift->Award(), moved.Position());
            moved.Object().SetActive(false);
            continue;
        }
        ScaleTo(moved, 0.3f, 0.7).Start();
        TopMenu::FlyCurrency(moved.Object(), moved.Position(), target.GetTransform().Position(), 0.5,
                             {this, [&moved, &target] {
                                  VfxSpawner::SpawnLevelReward(target);
                                  moved.Object().SetActive(false);
                              }});
    }
    // Longer than the 0.7 seconds of shrinking, because the same elements are about to be filled
    // with the next gifts.
    co_await Seconds(1.25);

    if (isOnBoard) board.UpdateRewardSlot();
    // The board's reward slot gets no punch from here; another target does.
    if (&target != &board.RewardSlot->Object())
        PunchScale(target.GetTransform(), {0.15f, 0.15f, 0.15f}, 0.4, 5, 0.5f).Start();

    UpdateCaptions();
    const std::vector<Ref<SceneObject>> next = ShowNextAwards();
    // All are shrunk to nothing before the first one grows, so the later ones don't show at full
    // size while they wait their turn.
    for (const Ref<SceneObject>& gift : next) gift->GetTransform().SetLocalScale(0);
    for (const Ref<SceneObject>& gift : next) {
        Sounds::Get().Play("ItemAppearsInMenuLevelUp");
        ScaleTo(gift->GetTransform(), 1, 0.3).Start();
        // Each gift finishes growing before the next begins: three of them take about 0.9 seconds,
        // and the window stays busy until then.
        co_await Seconds(0.3);
    }
}

}  // namespace hearth
