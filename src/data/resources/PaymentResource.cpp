#include "data/resources/PaymentResource.h"

#include "core/NumberUtils.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth {

namespace {

constexpr std::int64_t hour = 3600, day = 86400;

std::string_view AfterColon(std::string_view text) {
    const std::size_t colon = text.find(':');
    if (colon == text.npos) throw FormatError("no colon in \"" + std::string(text) + "\"");
    text.remove_prefix(colon + 1);
    return Trim(text.substr(0, text.find(':')));
}

// A promotion that names its price in the name of its price: "CREDITS_15_x2" costs 15.
std::string PriceOfTrack(std::string_view price) {
    static constexpr std::string_view begin = "CREDITS_", end = "_x2";
    for (std::size_t at = price.find(begin); at != price.npos; at = price.find(begin, at + 1)) {
        const std::string_view rest = price.substr(at + begin.size());
        const std::size_t digits = std::min(rest.find_first_not_of("0123456789"), rest.size());
        if ((digits == 1 || digits == 2) && rest.substr(digits).starts_with(end)) return std::string(rest, 0, digits);
    }
    return {};
}

}  // namespace

PaymentResource::PaymentResource(PaymentConfigRecord row)
    : PaymentConfigRecord(std::move(row)),
      paymentKey(namePayment + "." + codePayment),
      paymentType(ParseEnum<BankProductType>(paymentTypeKey).value_or(BankProductType::UNDEFINED)) {
    std::erase(priceString, '*');
    cooldown = Trim(cooldown);
    if (priceString.starts_with("CASH:")) {
        defaultPrice = ParseDecimalAfterColon(priceString);
        cashPriceString = std::string(AfterColon(priceString)) + " $";
    }
}

std::map<std::string, std::string> PaymentResource::ParsePriceTable() const {
    if (cooldown.find("Track") != cooldown.npos)
        if (std::string price = PriceOfTrack(priceString); !price.empty()) return {{"CREDITS", std::move(price)}};

    std::map<std::string, std::string> table;
    const std::string packed = Replace(priceString, " ", "");
    for (const std::string_view piece : Split(packed, ',')) {
        if (piece.empty()) continue;
        const std::vector<std::string_view> parts = Split(piece, ':');
        if (!table.emplace(parts[0], parts.size() > 1 ? parts[1] : "1").second)
            throw FormatError(paymentKey + ": the price names " + std::string(parts[0]) + " twice");
    }
    return table;
}

int PaymentResource::CooldownSeconds() const {
    if (EqualsIgnoreCase(cooldown, "ONCE")) return -day;
    if (EqualsIgnoreCase(cooldown, "DAILY")) return day;
    if (cooldown.find('*') != cooldown.npos) return 0;
    static constexpr std::pair<char, std::int64_t> units[] = {{'s', 1}, {'m', 60}, {'h', hour}, {'d', day}};
    for (const auto& [letter, seconds] : units) {
        if (!cooldown.ends_with(letter)) continue;
        const auto count = ParseInt(Replace(cooldown, std::string(1, letter), ""));
        if (count) return NumberUtils::toInt(*count * seconds);
    }
    const auto hours = ParseInt(cooldown);
    return hours ? NumberUtils::toInt(*hours * hour) : 0;
}

int PaymentResource::ParseIntAfterColon(std::string_view text) {
    if (const auto number = ParseInt(AfterColon(text))) return *number;
    throw FormatError("no whole number after the colon in \"" + std::string(text) + "\"");
}

double PaymentResource::ParseDecimalAfterColon(std::string_view text) {
    if (const auto number = ParseDouble(AfterColon(text))) return *number;
    throw FormatError("no number after the colon in \"" + std::string(text) + "\"");
}

}  // namespace hearth
