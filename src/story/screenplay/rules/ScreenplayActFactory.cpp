/*
 * Finds the creator for a row's kind in a table filled by Register, and falls back to an act that
 * only warns.
 */
#include "story/screenplay/rules/ScreenplayActFactory.h"

#include <map>

#include "engine/base/Text.h"

namespace hearth {

namespace {

class NotImplementedAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;
    void Execute(IScreenplayContext& context) override {
        Warn(context, Format("ActType.{0} NOT IMPLEMENTED! Skipped.", EnumName(Row.actType)));
    }
};

std::map<ActType, ScreenplayActFactory::ActCreator>& Creators() {
    // Made on first use, because kinds register before main and the order of such initializers
    // across source files isn't fixed.
    static std::map<ActType, ScreenplayActFactory::ActCreator> creators;
    return creators;
}

}  // namespace

std::unique_ptr<ScreenplayAct> ScreenplayActFactory::Create(const ScreenplayActResource& row) {
    const auto creator = Creators().find(row.actType);
    if (creator == Creators().end()) return std::make_unique<NotImplementedAct>(row);
    return creator->second(row);
}

void ScreenplayActFactory::Register(ActType type, ActCreator creator) {
    // emplace keeps the first creator if a kind is registered twice.
    Creators().emplace(type, creator);
}

}  // namespace hearth
