#pragma once

#include <string>
#include <vector>

#include "data/resources/ItemResource.h"

namespace hearth {

// While a stage waits for something else, the player must not fill the board out of a generator, or get other things
// than it counts on. A stage forbids to tap one, or allows a single tap as long as too few items of a kind are there.
class GeneratorTapRules {
public:
    struct Rule {
        std::string DisabledFamily;  // of the generator
        int DisabledLevel = 0;
        std::string CountedFamily = {};  // of the items that limit the taps; without them every tap is forbidden
        int CountedLevel = -1;
        bool Used = false;  // the one tap was made
    };

    // Takes the place of an earlier rule for the same generator. The tap is allowed below `maxCount`, which then holds
    // for all rules.
    void AddRule(Rule rule, int maxCount = 1);
    void ClearRules() { rules_.clear(); }

    // May the player use this generator now? What is in a bubble is exempt.
    bool CanTap(const ItemResource& generator, bool isExempt);
    // A tap that gave nothing doesn't count.
    void AfterTap(const ItemResource& generator, bool isExempt, bool hasDropped);

private:
    Rule* Find(const ItemResource& generator);

    std::vector<Rule> rules_;
    int maxCount_ = 1;
};

}  // namespace hearth
