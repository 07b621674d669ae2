#pragma once

#include <string>

namespace hearth {

// Something that is written to the log as one line of values between semicolons.
class CsvRecord {
public:
    virtual ~CsvRecord() = default;

    // Negative, 0 or positive, as this one comes before, with or after the other.
    virtual int CompareTo(const CsvRecord& other) const = 0;
    // The names of the columns, for a reader to put above the lines.
    virtual std::string CsvHeader() const = 0;
    virtual std::string ToCsv() const = 0;
};

}  // namespace hearth
