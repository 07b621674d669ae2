/*
 * Turns stamps of finished tasks into a queue of announcements. Build brings the queue in line
 * with the current stamps, and Next hands out its front and remembers what was told.
 */
#include "board/rules/daily/DailyAnnouncements.h"

#include <algorithm>

namespace hearth {

namespace {

bool Contains(const std::vector<ProductType>& list, ProductType type) {
    return std::ranges::find(list, type) != list.end();
}

}  // namespace

bool DailyAnnouncements::Build(const std::vector<Stamp>& stamps) {
    // One for each stamp, the main quest before others.
    std::vector<Stamp> taken;
    // Of two tasks stamped 1000 the first is kept, unless the second is the main quest, which
    // takes its place.
    for (const Stamp& stamp : stamps) {
        const bool isMain = stamp.type == ProductType::DailyQuest_Main;
        const auto same = std::ranges::find(taken, stamp.at, &Stamp::at);
        if (same == taken.end())
            taken.push_back(stamp);
        else if (isMain)
            *same = stamp;
    }
    std::erase_if(taken,
                  [](const Stamp& stamp) { return stamp.at <= 0 && stamp.type != ProductType::DailyQuest_Main; });
    std::ranges::sort(taken, {}, &Stamp::at);

    for (const Stamp& stamp : taken)
        if (!Contains(announced_, stamp.type) && !Contains(queue_, stamp.type)) queue_.push_back(stamp.type);
    // What has lost its stamp, for instance by being claimed, is no longer told.
    std::erase_if(queue_, [&](ProductType type) { return std::ranges::count(taken, type, &Stamp::type) == 0; });
    if (queue_.size() > 1) std::erase_if(queue_, [&](ProductType type) { return Contains(announced_, type); });
    return !queue_.empty();
}

std::optional<ProductType> DailyAnnouncements::Next(bool restart) {
    if (restart) wasLastHandedOut_ = false;
    if (queue_.empty() || (queue_.size() == 1 && wasLastHandedOut_)) return {};
    const ProductType type = queue_.front();
    if (queue_.size() == 1) wasLastHandedOut_ = true;
    if (!Contains(announced_, type)) announced_.push_back(type);
    // The main quest stays when it is alone. From a queue of A and main, calls give A, main, then
    // nothing, and after a restart main again.
    if (queue_.size() > 1 || type != ProductType::DailyQuest_Main) queue_.erase(queue_.begin());
    return type;
}

}  // namespace hearth
