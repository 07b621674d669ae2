/*
 * Handles progress: completing quests, reading the diary, going up a level and reporting tutorial
 * stages. The list of open quests is derived, so CompleteQuest records the finished id and lets
 * OpenQuests build the list anew from the config. Board 0 keeps its quests in the profile, and an
 * event keeps them on its own board. A step forward also sets off what hangs on it: diary photos,
 * piggy bank, marathon pause, orders and the next event.
 */
#include <algorithm>

#include "engine/base/Text.h"
#include "protocol/message/ProgressMessages.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/requests/Events.h"
#include "server/requests/Marathon.h"
#include "server/requests/Orders.h"
#include "server/requests/Quests.h"
#include "server/requests/Requests.h"

// Quests restore the house for stars; what happened is remembered in the diary; experience makes levels.
namespace hearth::server {

namespace {

// Holds references, so a copy still changes the same lists. It must not outlive the profile or
// event board they belong to.
struct QuestLog {
    std::set<int>& completed;
    std::vector<QuestParamsStructure>& unlocked;
};

QuestLog QuestLogOf(Session& session, int boardId) {
    ProfileStructure& profile = session.Profile();
    if (boardId == 0) return {*profile.completedQuestIds, profile.unlockedQuestsParams};
    GameBoardStructure* const board = FindEvent(profile, boardId);
    if (!board) throw Refusal(ServerResultCode::INVALID_ARGUMENT, "there is no such board");
    return {*board->completedQuestIds, board->unlockedQuestsParams};
}

void CompleteQuest(Session& session, const CompleteQuestRequest& request, CompleteQuestResponse& response) {
    const QuestLog log = QuestLogOf(session, request.boardId);
    const auto quest = std::ranges::find(log.unlocked, request.questId, &QuestParamsStructure::id);
    const QuestConfigRecord* const config = session.content.Quest(request.boardId, request.questId);
    // The quest must be in the open list and in the config, and not completed before. The stars
    // are taken after these checks and the one for the level.
    if (quest == log.unlocked.end() || !config || log.completed.contains(request.questId))
        throw Refusal(ServerResultCode::QUEST_COMPLETE_ERROR, "this quest is not open");
    if (session.Profile().level < quest->requiredLevel) throw Refusal(ServerResultCode::NOT_ENOUGH_LEVEL);
    Pay(session, AssetKind::STARS, quest->requiredStars);

    // The reward is read through the iterator, so it is given before the erase below.
    Give(session, quest->reward, request.boardId);
    log.unlocked.erase(quest);
    log.completed.insert(request.questId);
    // The id must be among the completed ones by now, or the quests that follow it would stay
    // closed and this one would open again.
    response.unlockedQuestIds = OpenQuests(session, request.boardId);
    // An event's quest stops here: the diary and the start of the next event belong to the main
    // board.
    if (request.boardId != 0) return AddEventPoints(session, request.boardId, 0);  // its reward was points
    // Told only when a photo was added; a quest without a diary row pushes nothing. The push
    // carries the whole diary, not just the new record.
    if (AddMissingPhotos(session)) {
        DiaryPush push;
        push.diaryEvent = DiaryEvent::quest_complete;
        push.targetId = request.questId;
        push.diary = session.account.diary;
        session.PushAfter(push);
    }
    BeginNextEvent(session);
}

void ActOnDiary(Session& session, const DiaryActionRequest& request, DiaryActionResponse& response) {
    std::vector<DiaryRecordStructure>& diary = session.account.diary;
    // Another action changes nothing and just gets the diary back.
    if (request.action == DiaryAction::READ) {
        const auto moment = std::ranges::find_if(diary, [&](const DiaryRecordStructure& record) {
            return record.diaryEvent == request.diaryEvent && record.targetId == request.targetId;
        });
        if (moment == diary.end()) throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "this has not happened");
        // A readDate of 0 means unread. Once set, it keeps the award from being given a second
        // time.
        if (moment->readDate != 0) throw Refusal(ServerResultCode::AWARD_ALREADY_RECEIVED);
        moment->readDate = session.now;
        for (const DiaryConfigRecord& config : *session.content.Configs().diaryRecords)
            if (config.diaryEvent == request.diaryEvent && config.targetId == request.targetId)
                response.awards = Give(session, session.content.Awards(config.awardStr));
    }
    response.diary = diary;
}

void LevelUp(Session& session, const LevelUpRequest& request, LevelUpResponse&) {
    ProfileStructure& profile = session.Profile();
    const LevelConfigRecord* const next = session.content.Level(profile.level + 1);
    // One level at a time: at level 4 only a request for 5 is accepted, and at the last level in
    // the config none is.
    if (!next || request.requestedLevel != profile.level + 1) throw Refusal(ServerResultCode::NOT_ENOUGH_LEVEL);
    Pay(session, AssetKind::EXPERIENCE, next->experience);
    // Set before the calls below: the piggy bank, the marathon pause and the drawn orders all
    // depend on the new level.
    profile.level = next->level;
    Give(session, session.content.Awards(next->rewards));
    UpdatePiggyBank(session);
    UpdateMarathonPause(session);
    FillOrders(session);
    BeginNextEvent(session);
}

void FinishStage(Session& session, const TutorialStageRequest& request, TutorialStageResponse& response) {
    GameBoardStructure* const board = FindEvent(session.Profile(), request.boardId);
    if (request.boardId != 0 && !board) throw Refusal(ServerResultCode::INVALID_ARGUMENT, "there is no such board");
    std::vector<TutorialStageStructure>& stages = board ? board->tutorialStages : session.account.tutorialStages;
    // What was reported already is no fault: the game learns from the list that it need not report it again.
    if (std::ranges::find(stages, request.tutorialStage, &TutorialStageStructure::stage) == stages.end())
        stages.push_back({request.tutorialStage, request.stageOutcomes});
    response.tutorialStages = stages;
}

}  // namespace

// Rebuilds the open list and returns only what is new in it. If quest 1 is completed and unlocks
// "2,3", both are listed and returned; a second call lists them again but returns nothing. One
// completed quest that names another is enough to open it, even if others name it too. Without
// quests for the board the old list stays.
std::vector<int> OpenQuests(Session& session, int boardId) {
    const QuestLog log = QuestLogOf(session, boardId);
    const std::vector<QuestConfigRecord>* const quests = session.content.Quests(boardId);
    if (!quests) return {};
    std::set<int> open, before;
    for (const QuestConfigRecord& quest : *quests) {
        if (quest.unlockedByDefault) open.insert(quest.id);
        if (!log.completed.contains(quest.id)) continue;
        // An entry that is no number becomes 0, which opens nothing unless a quest has that id.
        for (const std::string_view next : Split(quest.unlockQuests, ',')) open.insert(ParseInt(next).value_or(0));
    }
    // The old ids are kept before the list is cleared, to tell new quests from those already open.
    // The entries are made afresh, so they follow the config.
    for (const QuestParamsStructure& quest : log.unlocked) before.insert(quest.id);
    log.unlocked.clear();
    std::vector<int> opened;
    for (const QuestConfigRecord& quest : *quests) {
        if (!open.contains(quest.id) || log.completed.contains(quest.id)) continue;
        log.unlocked.push_back(session.content.ParamsOf(quest, boardId));
        if (!before.contains(quest.id)) opened.push_back(quest.id);
    }
    return opened;
}

// Compares all completed quests of the main board with the diary, not just the latest, so it also
// makes up for photos that were missed. Running it again adds nothing. The last 0 marks a record
// as unread.
bool AddMissingPhotos(Session& session) {
    std::vector<DiaryRecordStructure>& diary = session.account.diary;
    const std::size_t before = diary.size();
    for (const DiaryConfigRecord& moment : *session.content.Configs().diaryRecords) {
        const auto isThis = [&](const DiaryRecordStructure& record) {
            return record.diaryEvent == moment.diaryEvent && record.targetId == moment.targetId;
        };
        if (moment.diaryEvent == DiaryEvent::quest_complete &&
            session.Profile().completedQuestIds->contains(moment.targetId) && std::ranges::none_of(diary, isThis))
            diary.push_back({moment.diaryEvent, moment.targetId, session.now, 0});
    }
    return diary.size() > before;
}

void UpdatePiggyBank(Session& session) {
    const PiggyBank& rules = session.content.Rules().piggyBank;
    Shared<PiggyBankStructure>& bank = session.Profile().piggyBank;
    // A bank that exists is kept whatever the level; fromLevel only decides when the first one
    // appears.
    if (!bank && session.Profile().level < rules.fromLevel) return;
    if (!bank) bank = MakeShared<PiggyBankStructure>();
    // Borders and payment id follow the rules at each call, while the saved amount is left alone.
    bank->minBorder = rules.minBorder;
    bank->maxBorder = rules.maxBorder;
    bank->paymentId = rules.paymentId;
}

void AddQuests(Requests& requests) {
    requests.On<CompleteQuestRequest, CompleteQuestResponse>(CompleteQuest);
    requests.On<DiaryActionRequest, DiaryActionResponse>(ActOnDiary);
    requests.On<LevelUpRequest, LevelUpResponse>(LevelUp);
    requests.On<TutorialStageRequest, TutorialStageResponse>(FinishStage);
}

}  // namespace hearth::server
