/*
 * Starts the life of the home once two things have happened, in either order: OnStart has prepared
 * ground, waypoints and characters, and the quests have reported themselves. The later of the two
 * leads to Respawn, which activates the player, settles who else is present and moves the view. A
 * respawn that has to wait stays pending, and OnFrame tries it again. Quest and dialog events
 * reach the characters through Tell.
 */
#include "location/scene/HomeSceneManager.h"

#include <algorithm>
#include <set>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/DialogResource.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "location/scene/SceneObjectsContainer.h"
#include "location/walking/PointerControls.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestLocalizationKeys.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"
#include "services/rules/analytics/MarketingAnalytics.h"
#include "story/dialog/rules/QuestStory.h"
#include "ui/curtain/IntroScreenLock.h"

namespace hearth {

HEARTHFOLD_COMPONENT(HomeSceneManager);

namespace {

constexpr double LongestIntro = 10, SettlingTime = 1;
constexpr float ViewAbovePlayer = 200;

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

}  // namespace

void HomeSceneManager::OnFirstActive() {
    home_ = Object().GetAbove<SceneObjectsContainer>();
    introHold_ = GameRegister::Get<IntroScreenLock>().Hold();
    // An upper limit: the curtain is let go after ten seconds even if no respawn has succeeded by
    // then. Respawn and FocusCameraOnPlayer release the same hold, so it can be released more than
    // once.
    Wait::ForSeconds(LongestIntro, {this, [this] { introHold_->Release(); }});

    QuestManager& quests = Quests();
    // The quests may report before OnStart has run. Then only flag 1 is set, and OnStart does the
    // first respawn.
    quests.Invalidated.Add(this, &HomeSceneManager::OnQuestsInvalidated);
    quests.OnQuestProgressChanged.Add(this, &HomeSceneManager::OnQuestEvent);
    quests.OnQuestProgressChangedDialogStarted.Add(this, &HomeSceneManager::OnDialogEvent);
    GameRegister::Get<QuestWorldStateService>().RespawnRequested.Add(this, &HomeSceneManager::OnRespawnRequested);
}

void HomeSceneManager::OnStart() {
    const Ref<PlayerBehaviour>& player = home_->Player();
    // The order matters: the characters are initialised with the waypoints, so those have to be
    // ready first. Those who are away are initialised too, since they may be activated later.
    home_->NavSurfacesSystem()->Rebuild();
    home_->Waypoints()->Init(*home_);
    Tell([&](CharacterBehaviour& character) { character.Init(home_->Waypoints()); }, true);
    if (const Ref<PointerControls> pointer = home_->Object().GetBelow<PointerControls>(true))
        pointer->Init(std::make_shared<NavigationMovementControls>(player, player->Object().Get<AbstractNavigation>()));
    readyFlags_.Set(0);
    if (readyFlags_.AllSet()) Respawn();
}

void HomeSceneManager::OnFrame() {
    // Tries again in each frame while a respawn is pending. With the home switched off it isn't
    // even tried; while a quest is being completed, Respawn itself refuses.
    if (respawnPending_ && readyFlags_.AllSet() && home_->RootSceneObject()->IsActive()) Respawn();
}

void HomeSceneManager::OnQuestsInvalidated() {
    home_->NavSurfacesSystem()->Rebuild();
    const int userId = GameRegister::Get<PlayerProfile>().Id();
    const int completed = static_cast<int>(
        std::ranges::count_if(Quests().AllQuests(), [](const auto& quest) { return Quests().IsCompleted(*quest); }));
    // -1 means that no player has been seen yet. Taking over the current id keeps the first report
    // from looking like a change of player.
    if (lastUserId_ == -1) lastUserId_ = userId;
    // Put together before Respawn, which overwrites respawnPending_; afterwards the text would no
    // longer tell why it was wanted.
    const std::string why = Format(
        "old user id = {0}, current user id = {1}, old count completed quests = {2}, current count = {3}, config "
        "changed = {4}",
        lastUserId_, userId, lastCompletedCount_, completed, respawnPending_);
    // Has to be read before the flag is set. If OnStart came first, this call completes the flags
    // and, being the first, respawns without any other cause.
    const bool isFirst = !readyFlags_.AllSet();
    readyFlags_.Set(1);
    // Another player, or one whose progress went back. Ordinary progress moves nobody.
    const bool isWanted = respawnPending_ || lastUserId_ != userId || completed < lastCompletedCount_;
    // For the same player, going from 6 completed quests to 4 wants a respawn, and from 6 to 7
    // doesn't. Respawn is the last condition, so it runs only when the home is ready and there is
    // a cause.
    const bool isDone = readyFlags_.AllSet() && (isWanted || isFirst) && Respawn();
    if (isWanted && isDone)
        LogWarning("Respawn: " + why);
    else if (!isDone)
        LogMessage("Respawn not executed: " + why);
    // Remembered even when Respawn had to wait, as respawnPending_ then carries the wish on to
    // OnFrame.
    lastUserId_ = userId;
    lastCompletedCount_ = completed;
}

void HomeSceneManager::OnRespawnRequested() {
    // Set before the check, so that a request which comes too early isn't lost.
    respawnPending_ = true;
    if (readyFlags_.AllSet()) Respawn();
}

bool HomeSceneManager::Respawn() {
    // Without being seen the home has no ground to stand on. And nobody is taken out of a scene.
    respawnPending_ = !home_->RootSceneObject()->IsActive() || Quests().IsCompletingQuest;
    // The flag now tells whether this attempt has to wait. The curtain is let go in that case too,
    // or it would stay until its ten seconds are over.
    if (respawnPending_) {
        introHold_->Release();
        return false;
    }
    // The player is activated before the view is set, because FocusCameraOnPlayer reads her
    // position.
    home_->Player()->Activate();
    UpdateNpcPresence();
    FocusCameraOnPlayer();
    return true;
}

void HomeSceneManager::UpdateNpcPresence() {
    const std::set<CharacterId> present = GameRegister::Get<QuestWorldStateService>().GetPresentCharacters();
    for (const Ref<NpcBehavior>& npc : home_->Npcs()) {
        const bool isPresent = present.contains(npc->WhoTook());
        // Somebody who leaves is deactivated before their object is switched off, and somebody who
        // is present is activated only after it is on.
        if (!isPresent) npc->Deactivate();
        npc->Object().SetActive(isPresent);
        if (isPresent) npc->Activate();
    }
}

void HomeSceneManager::FocusCameraOnPlayer() {
    const Vector3 player = home_->Player()->GetTransform().Position();
    // The view aims 200 above her, so a player at height 50 puts the target at 250. The curtain
    // stays one second longer, while the view settles.
    home_->SceneCamera()->Target()->SetPosition(player + Vector3(0, ViewAbovePlayer));
    Wait::ForSeconds(SettlingTime, {this, [this] { introHold_->Release(); }});
}

void HomeSceneManager::Tell(const std::function<void(CharacterBehaviour&)>& tell, bool alsoAway) {
    tell(*home_->Player());
    for (const Ref<NpcBehavior>& npc : home_->Npcs())
        if (alsoAway || npc->IsActiveAndEnabled()) tell(*npc);
}

void HomeSceneManager::OnQuestEvent(const Quest& quest, QuestEvent event) {
    switch (event) {
        case QuestEvent::ClickedMarker:
            return Tell([&](CharacterBehaviour& character) { character.OnMarkerClicked(quest); });
        // Completing also ends the stay at the marker: once the spent stars are reported, it goes
        // on as if the window had been closed. Closing alone reports nothing.
        case QuestEvent::ClickedComplete:
            MarketingAnalytics::SendSpendVirtualCurrencyEvent(QuestLocalizationKeys::GetStatsName(*quest), "STARS",
                                                              quest->requireStars);
            [[fallthrough]];
        case QuestEvent::CloseQuestBox:
            return Tell([&](CharacterBehaviour& character) { character.OnCompleteClicked(quest); });
        case QuestEvent::FinishDialogClosed:
        case QuestEvent::AppearDialogClosed:
            return Tell([&](CharacterBehaviour& character) { character.OnDialogClosed(); });
        case QuestEvent::SceneModified:
            return home_->NavSurfacesSystem()->Rebuild();
        case QuestEvent::QuestCompletedAndQuestBoxHide:
            return Tell([&](CharacterBehaviour& character) { character.OnQuestCompletedAndQuestBoxHide(quest); });
        case QuestEvent::NarrativeSequenceFinished:
            // Told to those who are away as well, unlike the other events passed on here.
            return Tell([&](CharacterBehaviour& character) { character.OnNarrativeSequenceFinished(); }, true);
        default:
            return;
    }
}

// The player always listens; of the others those who speak and have a place in the quest.
void HomeSceneManager::OnDialogEvent(const Quest& quest, QuestEvent event, const Shared<const DialogResource>& dialog) {
    if (event != QuestEvent::FinishDialogStarted && event != QuestEvent::AppearDialogStarted) return;
    const std::vector<CharacterId> speakers = QuestStory::CharactersOfDialogs(dialog);
    if (speakers.empty()) return;
    std::set<CharacterId> partners;
    // Without a reference there are no partners, and only the player hears of the dialog.
    if (const Ref<IQuestObjectsReference> reference = Quests().GetObjectsReference(quest->id))
        for (const CharacterPoint& point : reference->CharacterPositions())
            if (std::ranges::count(speakers, point.Character) > 0) partners.insert(point.Character);
    // Found once, so that all who listen get the same point.
    const auto focus = home_->GetQuestFocusPoint(quest->id, SceneObjectsContainer::Everybody(), true);
    Tell([&](CharacterBehaviour& character) {
        const bool isPlayer = &character == home_->Player().Get();
        if (isPlayer || partners.contains(character.WhoTook())) character.OnDialogStarted(quest, focus);
    });
}

}  // namespace hearth
