/*
 * Turns a row of the table into the act that plays it. Create goes through the members of ActType
 * at run time to reach the MakeAct that was chosen for each at compile time. Exceptions from an
 * act's constructor pass through to the caller.
 */
#include "story/screenplay/ScreenplayActFactory.h"

#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth {

namespace {

class NotImplementedAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;
    void Execute(IScreenplayContext& context) override {
        Warn(context, Format("ActType.{0} NOT IMPLEMENTED! Skipped.", EnumName(Row.actType)));
    }
};

}  // namespace

// None is a member of ActType too and needs its own MakeAct. It must stand above Create, which
// uses it.
IMPLEMENT_ACT(None, NotImplementedAct)

std::unique_ptr<ScreenplayAct> ScreenplayActFactory::Create(const ScreenplayActResource& row) {
    std::unique_ptr<ScreenplayAct> act;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ActType>>([&](auto type) {
        if (type.value == row.actType) act = MakeAct<decltype(type)::value>(row);
    });
    return act ? std::move(act) : std::make_unique<NotImplementedAct>(row);
}

}  // namespace hearth
