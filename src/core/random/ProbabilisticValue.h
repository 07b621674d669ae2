#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/NumberUtils.h"
#include "core/collections/ElementText.h"
#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"

namespace hearth {

namespace ProbabilisticValueUtils {

template <class T>
double ChanceSum(const std::vector<std::pair<T, float>>& entries) {
    return NumberUtils::sum(entries, [](const auto& entry) { return static_cast<double>(entry.second); });
}

}  // namespace ProbabilisticValueUtils

// Values of which one is drawn by chance: what a generator drops, with the larger chance for the commoner item. Chances
// are shares of their sum. A copy draws on its own.
template <class T>
class ProbabilisticValue {
public:
    using Entry = std::pair<T, float>;

    ProbabilisticValue() = default;
    explicit ProbabilisticValue(std::vector<Entry> entries)
        : entries_(std::move(entries)), varietySum_(ProbabilisticValueUtils::ChanceSum(entries_)) {}

    // From "bun:25, bread:12.5". The parser makes a value of each left side, or a list of values which then share the
    // chance equally. Throws FormatError for a piece without a chance.
    template <class Parser>
    ProbabilisticValue(std::string_view text, Parser parser) : ProbabilisticValue(Parse(text, parser)) {}

    const std::vector<Entry>& Entries() const { return entries_; }
    std::vector<T> Values() const {
        std::vector<T> values;
        for (const Entry& entry : entries_) values.push_back(entry.first);
        return values;
    }
    double VarietySum() const { return varietySum_; }

    // Nothing only when there is no chance at all.
    std::optional<T> PickRandom() const {
        const double threshold = Random::Get().Unit() * varietySum_;
        float passed = 0;
        const Entry* last = nullptr;
        for (const Entry& entry : entries_) {
            passed += entry.second;
            if (passed > threshold) return entry.first;
            if (entry.second > 0) last = &entry;
        }
        // The single-precision sum can end just below the threshold.
        if (last && varietySum_ > NumberUtils::DOUBLE_EPSILON) return last->first;
        return std::nullopt;
    }

    // The entries whose value the test accepts. When it accepts none: all of them, or an ArgumentError.
    template <class Predicate>
    ProbabilisticValue Filter(Predicate predicate, bool returnSelfIfNone) const {
        std::vector<Entry> matching;
        std::ranges::copy_if(entries_, std::back_inserter(matching), predicate, &Entry::first);
        if (!matching.empty()) return ProbabilisticValue(std::move(matching));
        if (returnSelfIfNone) return *this;
        throw ArgumentError("Invalid Probabilistic value filter! no items match");
    }

    ProbabilisticValue Clone() const { return *this; }

    std::string ToString() const {
        std::string text;
        for (const Entry& entry : entries_)
            text += Format("{0}{1}:{2:G3}", text.empty() ? "" : ",", ElementText(entry.first), entry.second);
        return Format("ProbabilisticValue{{values='{0}', varietySum={1:G4}}}", text, varietySum_);
    }

private:
    template <class Parser>
    static std::vector<Entry> Parse(std::string_view text, Parser& parser) {
        std::vector<Entry> entries;
        const std::string packed = Replace(Trim(text), " ", "");
        for (const std::string_view piece : Split(packed, ',')) {
            const std::vector<std::string_view> sides = Split(piece, ':');
            const auto chance = [&] {
                const std::optional<float> number = sides.size() > 1 ? ParseFloat(sides[1]) : std::nullopt;
                if (!number) throw FormatError("no chance in \"" + std::string(piece) + "\"");
                return *number;
            };
            auto parsed = parser(std::string(sides[0]));
            if constexpr (std::is_convertible_v<decltype(parsed), T>) {
                entries.emplace_back(std::move(parsed), chance());
            } else {
                for (auto& value : parsed)
                    entries.emplace_back(std::move(value), chance() / static_cast<float>(std::size(parsed)));
            }
        }
        return entries;
    }

    std::vector<Entry> entries_;
    double varietySum_ = 0;
};

namespace ProbabilisticValueUtils {

// Missing, without entries, or without any chance.
template <class T>
bool IsEmpty(const ProbabilisticValue<T>& value) {
    return value.Entries().empty() || NumberUtils::equalsWithin(value.VarietySum(), 0, NumberUtils::DOUBLE_EPSILON);
}
template <class Pointer>
    requires requires(const Pointer& pointer) { *pointer; }
bool IsEmpty(const Pointer& value) {
    return !value || IsEmpty(*value);
}

}  // namespace ProbabilisticValueUtils

}  // namespace hearth
