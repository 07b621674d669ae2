/*
 * Keeps the diary in two lists: records_ with what the server says has happened and been read, and
 * moments_ with what the configuration knows. Log-in, pushes and answers replace them as a whole,
 * and both are searched by id and kind together. MarkRead goes through Ask, which checks, sends,
 * takes over the answer and reports back. DiaryChanged is raised by SetDiary and after a
 * successful reading.
 */
#include "story/diary/rules/DiaryService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/sync/AskServer.h"
#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

std::string DiaryKey::Text() const {
    // Other kinds give the bare number: id 7 becomes "7".
    return (Kind == DiaryEvent::quest_complete ? "quest_completed_" : "") + std::to_string(Id);
}

DiaryService::DiaryService() {
    client_.Subscribe<DiaryPush>({this, &DiaryService::OnDiaryUpdate});
    GameRegister::Get<ConfigService>().ConfigsReceived.Add([this](const ConfigsPush& push) {
        if (push.diaryRecords) SetDiaryResources(*push.diaryRecords);
    });
    GameRegister::Get<Session>().AccountRenewed.Add(
        [this](const EnterAccountStructure& account) { SetDiary(account.diary); });
}

void DiaryService::SetDiary(const Maybe<std::vector<DiaryRecordStructure>>& records) {
    if (records) records_ = *records;
    // Raised even when no records came, so listeners must cope with an unchanged diary.
    DiaryChanged.Raise();
}

void DiaryService::OnDiaryUpdate(const DiaryPush& push) {
    SetDiary(push.diary);
}

const DiaryConfigRecord* DiaryService::FindResource(const DiaryKey& key) const {
    const auto found = std::ranges::find_if(moments_, [&](const DiaryConfigRecord& moment) {
        return moment.targetId == key.Id && moment.diaryEvent == key.Kind;
    });
    return found == moments_.end() ? nullptr : &*found;
}

const DiaryRecordStructure* DiaryService::Find(const DiaryKey& key) const {
    const auto found = std::ranges::find_if(records_, [&](const DiaryRecordStructure& record) {
        return record.targetId == key.Id && record.diaryEvent == key.Kind;
    });
    // Points into records_, so it holds only until a push or an answer replaces the list. Don't
    // keep it across a request.
    return found == records_.end() ? nullptr : &*found;
}

// Zero means no date in both fields. An event at 500 with a read date of 0 counts; one whose event
// date is 0 hasn't happened and doesn't.
int DiaryService::GetUnreadCount() const {
    return static_cast<int>(std::ranges::count_if(
        records_, [](const DiaryRecordStructure& record) { return record.eventDate != 0 && record.readDate == 0; }));
}

std::optional<int> DiaryService::GetEventDate(const DiaryKey& key) const {
    const DiaryRecordStructure* const record = Find(key);
    return record && record->eventDate != 0 ? std::optional(record->eventDate) : std::nullopt;
}

bool DiaryService::HasEvent(const DiaryKey& key) const {
    return GetEventDate(key).has_value();
}

bool DiaryService::IsRead(const DiaryKey& key) const {
    const DiaryRecordStructure* const record = Find(key);
    return record && record->readDate != 0;
}

std::vector<DiaryKey> DiaryService::GetUnlockedKeys() const {
    std::vector<DiaryKey> keys;
    for (const DiaryRecordStructure& record : records_)
        if (record.eventDate != 0) keys.push_back({record.targetId, record.diaryEvent});
    // Sorted by date, then weight, then id: of two at second 100 with weights 2 and 1, the one
    // with 1 comes first. A moment that the configuration doesn't know weighs 0. The date can be
    // taken unchecked because only records with one got in, as long as a key occurs once in
    // records_.
    std::ranges::sort(keys, {}, [this](const DiaryKey& key) {
        const DiaryConfigRecord* const moment = FindResource(key);
        return std::tuple(*GetEventDate(key), moment ? moment->weight : 0, key.Id);
    });
    return keys;
}

void DiaryService::MarkRead(const DiaryKey& key, const OnRead& onSuccess, const Action& onFail) {
    Ask(DiaryAction::READ, key, onSuccess, onFail);
}

void DiaryService::Ask(DiaryAction action, const DiaryKey& key, const OnRead& onSuccess, const Action& onFail) {
    const ServerCommandChannel::ErrorHandler fail = [onFail](ServerResultCode code) {
        GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
        onFail();
    };
    // The check sits in here so that it sees the records as they are when the request is built. It
    // concerns READ only; a GET has to go out even for a moment that counts as read.
    const auto ask = [=, this]() -> Shared<GameRequest> {
        if (action == DiaryAction::READ && (!HasEvent(key) || IsRead(key))) {
            onFail();
            return nullptr;
        }
        const auto request = MakeShared<DiaryActionRequest>();
        request->action = action;
        request->diaryEvent = key.Kind;
        request->targetId = key.Id;
        return request;
    };
    // An award that was already paid turns READ into one GET, which fetches the records anew. That
    // can't go round in circles, since the branch is taken for READ only.
    AskServer<DiaryActionResponse>(
        ask,
        [=, this](const DiaryActionResponse& response) {
            // It was read before, and that answer was lost.
            if (response.ResultCode() == ServerResultCode::AWARD_ALREADY_RECEIVED && action == DiaryAction::READ)
                return Ask(DiaryAction::GET, key, onSuccess, onFail);
            if (!response.IsOk()) return fail(response.ResultCode());
            if (response.diary) records_ = *response.diary;
            // The records decide, not the result code: an answer that is fine but leaves the
            // moment unread counts as a failure.
            if (!IsRead(key)) return onFail();
            if (response.userProfile)
                GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.userProfile, true);
            onSuccess(response.awards.empty() ? std::nullopt : std::optional(response.awards.front()));
            DiaryChanged.Raise();
        },
        fail);
}

}  // namespace hearth
