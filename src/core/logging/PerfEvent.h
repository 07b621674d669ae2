#pragma once

#include <cstdint>
#include <string>

#include "core/logging/CsvRecord.h"

namespace hearth {

// Something that happened at a known moment, to be looked at later beside the measurements of PerfMonitor.
class PerfEvent : public CsvRecord {
public:
    PerfEvent(std::int64_t timestamp, int frame, std::string eventName, std::string eventArgs);

    int CompareTo(const CsvRecord& other) const override;  // in the order of making
    std::string CsvHeader() const override { return "id;timestamp;frame;eventName;eventArgs"; }
    std::string ToCsv() const override;

private:
    const int id_;
    const std::int64_t timestamp_;
    const int frame_;
    const std::string eventName_, eventArgs_;
};

}  // namespace hearth
