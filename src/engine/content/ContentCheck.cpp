#include "engine/content/ContentCheck.h"

namespace hearth {

namespace {

std::vector<void (*)(Mistakes&)>& Checks() {
    static std::vector<void (*)(Mistakes&)> checks;
    return checks;
}

}  // namespace

ContentCheck::ContentCheck(void (*check)(Mistakes&)) {
    Checks().push_back(check);
}

void ContentCheck::RunAll(Mistakes& mistakes) {
    for (const auto check : Checks()) check(mistakes);
}

}  // namespace hearth
