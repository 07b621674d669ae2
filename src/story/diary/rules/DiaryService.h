#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/sync/ServerService.h"
#include "engine/base/Event.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/AwardRecords.h"
#include "protocol/record/StoryConfigRecords.h"

namespace hearth {

struct DiaryPush;
enum class DiaryAction : std::int32_t;

// A moment of the story.
struct DiaryKey {
    int Id = 0;
    DiaryEvent Kind = DiaryEvent::quest_complete;

    // "quest_completed_1001": its photo is called so, and its texts.
    std::string Text() const;
    bool operator==(const DiaryKey&) const = default;
};

// The moments of the story that the player has lived through. Each pays an award when the player looks at it for the
// first time. The server keeps them; the configuration knows all that can be.
class DiaryService : public ServerService {
public:
    DiaryService();

    // Those of the log-in. None leave the diary as it is.
    void SetDiary(const Maybe<std::vector<DiaryRecordStructure>>& records);
    void SetDiaryResources(const std::vector<DiaryConfigRecord>& moments) { moments_ = moments; }
    const std::vector<DiaryConfigRecord>& GetDiaryResources() const { return moments_; }
    const DiaryConfigRecord* FindResource(const DiaryKey& key) const;

    int GetRecordCount() const { return static_cast<int>(records_.size()); }
    int GetUnreadCount() const;
    std::optional<int> GetEventDate(const DiaryKey& key) const;  // seconds since 1970
    bool HasEvent(const DiaryKey& key) const;
    bool IsRead(const DiaryKey& key) const;
    // What has happened, the oldest first; of the same second as the configuration says.
    std::vector<DiaryKey> GetUnlockedKeys() const;

    // One of both is called, with the first award if there is one.
    using OnRead = Callback<void(const std::optional<GenericAwardStructure>&)>;
    void MarkRead(const DiaryKey& key, const OnRead& onSuccess, const Action& onFail);

    Event<> DiaryChanged;

private:
    const DiaryRecordStructure* Find(const DiaryKey& key) const;
    void OnDiaryUpdate(const DiaryPush& push);
    void Ask(DiaryAction action, const DiaryKey& key, const OnRead& onSuccess, const Action& onFail);

    std::vector<DiaryRecordStructure> records_;
    std::vector<DiaryConfigRecord> moments_;
};

}  // namespace hearth
