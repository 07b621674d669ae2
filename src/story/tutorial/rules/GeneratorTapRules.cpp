/*
 * Decides whether a generator may be tapped while rules restrict it. CanTap spends the single tap
 * of a rule and AfterTap gives it back if nothing dropped, so the two belong around each tap. A
 * generator without a rule is free.
 */
#include "story/tutorial/rules/GeneratorTapRules.h"

#include <algorithm>
#include <utility>

#include "story/tutorial/rules/BoardItems.h"

namespace hearth {

void GeneratorTapRules::AddRule(Rule rule, int maxCount) {
    std::erase_if(rules_, [&](const Rule& old) {
        return old.DisabledFamily == rule.DisabledFamily && old.DisabledLevel == rule.DisabledLevel;
    });
    rules_.push_back(std::move(rule));
    maxCount_ = maxCount;
}

// The pointer leads into `rules_` and is void once rules are added or cleared.
GeneratorTapRules::Rule* GeneratorTapRules::Find(const ItemResource& generator) {
    const auto rule = std::ranges::find_if(rules_, [&](const Rule& any) {
        return any.DisabledFamily == generator.family && any.DisabledLevel == generator.level;
    });
    return rule == rules_.end() ? nullptr : &*rule;
}

bool GeneratorTapRules::CanTap(const ItemResource& generator, bool isExempt) {
    Rule* const rule = isExempt ? nullptr : Find(generator);
    if (!rule) return true;
    if (rule->CountedFamily.empty() || rule->CountedLevel <= 0) return false;
    // Asking already spends the tap, even if the count then refuses it, so don't call this just to
    // look.
    const bool wasUsed = std::exchange(rule->Used, true);
    return !wasUsed && BoardItems::CountUnlocked(rule->CountedFamily, rule->CountedLevel) < maxCount_;
}

void GeneratorTapRules::AfterTap(const ItemResource& generator, bool isExempt, bool hasDropped) {
    Rule* const rule = isExempt ? nullptr : Find(generator);
    if (rule && !hasDropped) rule->Used = false;
}

}  // namespace hearth
