/*
 * Reads an event's body as a JSON object of texts and logs its eventType, refusing what is too
 * long, can't be read or has no type.
 */
#include "server/core/Statistics.h"

#include <map>
#include <string>

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/Json.h"

namespace hearth {

namespace server {

struct StatisticsEvent {
    std::map<std::string, std::string> values;
};
BOOST_DESCRIBE_STRUCT(StatisticsEvent, (), (values))

}  // namespace server

IMPLEMENT_RECORD(server::StatisticsEvent)

namespace server {

bool TakeEvent(std::string_view body) {
    constexpr std::size_t longest = 16 << 10;
    if (body.size() > longest) return false;
    try {
        // The reader fills records with named fields, so the body is wrapped as the field
        // `values`, whose map takes any names.
        const auto event = FromJson<StatisticsEvent>("{\"values\": " + std::string(body) + "}");
        const auto type = event.values.find("eventType");
        if (type == event.values.end()) return false;
        LogMessage("server: event " + type->second);
        return true;
    } catch (const Error&) {
        return false;
    }
}

}  // namespace server
}  // namespace hearth
