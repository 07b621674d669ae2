/*
 * Numbers events as they are made, so that they can be sorted in that order and written as
 * semicolon-separated rows.
 */
#include "core/logging/PerfEvent.h"

#include <atomic>

#include "core/collections/CollectionUtils.h"
#include "engine/base/Text.h"

namespace hearth {

PerfEvent::PerfEvent(std::int64_t timestamp, int frame, std::string eventName, std::string eventArgs)
    : id_([] {
          // Atomic, so that events made on several threads get different ids, the first being 1.
          static std::atomic<int> last = 0;
          return ++last;
      }()),
      timestamp_(timestamp),
      frame_(frame),
      eventName_(std::move(eventName)),
      eventArgs_(std::move(eventArgs)) {}

int PerfEvent::CompareTo(const CsvRecord& other) const {
    // A record of another type compares as equal.
    const auto* event = dynamic_cast<const PerfEvent*>(&other);
    return event ? CollectionUtils::compare(id_, event->id_) : 0;
}

std::string PerfEvent::ToCsv() const {
    return Format("{0};{1};{2};{3};{4}", id_, timestamp_, frame_, eventName_, eventArgs_);
}

}  // namespace hearth
