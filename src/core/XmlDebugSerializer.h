#pragma once

#include <string>
#include <string_view>

#include "engine/record/DataType.h"

namespace hearth {

// Records as XML to look at, to change and to read back, for developers. In XML names can't begin with a digit: maps
// with numbers as keys show, but don't come back.
namespace XmlDebugSerializer {

std::string Serialize(const RecordType& type, const void* record);
// What doesn't fit is logged and skipped; what is no XML at all throws. A document that arrives escaped
// ("&lt;Price...") is read as well.
void Deserialize(std::string_view xml, const RecordType& type, void* record);

template <class Record>
std::string Serialize(const Record& record) {
    return Serialize(RecordTypeOf<Record>(), &record);
}
template <class Record>
Record Deserialize(std::string_view xml) {
    Record record;
    Deserialize(xml, RecordTypeOf<Record>(), &record);
    return record;
}

}  // namespace XmlDebugSerializer

}  // namespace hearth
