#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/record/DataType.h"

namespace hearth {

// Hears of each member of a JSON text before its value is read: its place, "ConfigsPush.items[3].id", where its name
// stands in the text, and whether the record has such a field.
using JsonMemberListener = std::function<void(const std::string& place, const char* name, bool isKnown)>;

// ReadJson of Json.h, for whoever tells people what is wrong in a file that they wrote by hand.
void ReadJson(std::string_view json, const RecordType& type, void* record, const JsonMemberListener& onMember);

}  // namespace hearth
