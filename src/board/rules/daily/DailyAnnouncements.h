#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "protocol/record/CatalogRecords.h"

namespace hearth {

// Tells the player of what is done, one thing at a time and each once. Only the main quest is told again and again,
// until its reward is taken.
class DailyAnnouncements {
public:
    // When something was done, in the order in which the tasks stand: what has the same stamp counts as one. At 0 it
    // was done before this run, and is not told.
    struct Stamp {
        ProductType type{};
        std::int64_t at = 0;
    };

    void Clear() { announced_.clear(), queue_.clear(); }
    // Answers whether there is something to tell.
    bool Build(const std::vector<Stamp>& stamps);
    // The next one. `restart` begins a new row of announcements, which ends with the last one in the queue.
    std::optional<ProductType> Next(bool restart);
    bool IsMainQuestNext() const { return !queue_.empty() && queue_.front() == ProductType::DailyQuest_Main; }

private:
    std::vector<ProductType> announced_, queue_;
    bool wasLastHandedOut_ = false;
};

}  // namespace hearth
