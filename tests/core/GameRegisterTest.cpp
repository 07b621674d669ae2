/*
 * Checks that GameRegister makes a service on first request, together with the services its
 * constructor asks for, and keeps it until the engine ends. Constructors and destructors write to
 * one shared text, which shows their order. Each test makes its own TestEngine, whose end also
 * ends the services.
 */
#include "core/GameRegister.h"

#include <gtest/gtest.h>

#include "../engine/frame/TestEngine.h"
#include "engine/base/Error.h"

namespace hearth {
namespace {

std::string made;

struct Kitchen {
    Kitchen() { made += "kitchen "; }
    ~Kitchen() { made += "~kitchen "; }
};
struct House {
    House() : kitchen(GameRegister::Get<Kitchen>()) { made += "house "; }
    ~House() { made += "~house "; }
    Kitchen& kitchen;
};
struct Hen {
    Hen();
};
struct Egg {
    Egg() { GameRegister::Get<Hen>(); }
};
// Defined down here because Get<Egg> needs Egg complete, and Egg in turn asks for Hen. Asking for
// either one closes the ring.
Hen::Hen() {
    GameRegister::Get<Egg>();
}

TEST(GameRegister, MakesEachServiceOnceWithThoseThatItNeedsAndEndsThemInReverse) {
    made.clear();
    {
        TestEngine test;
        House& house = GameRegister::Get<House>();
        EXPECT_EQ(&house, &GameRegister::Get<House>());
        EXPECT_EQ(&house.kitchen, &GameRegister::Get<Kitchen>());
    }
    // House asks for the kitchen while it is being made, so the kitchen is finished first and ends
    // last.
    EXPECT_EQ(made, "kitchen house ~house ~kitchen ");
}

TEST(GameRegister, NamesTheRingInWhichServicesNeedEachOther) {
    TestEngine test;
    try {
        GameRegister::Get<Hen>();
        FAIL();
    } catch (const Error& error) {
        EXPECT_NE(error.Message().find("Hen -> Egg -> Hen"), std::string::npos) << error.Message();
    }
    // Services of earlier tests may have written here.
    made.clear();
    GameRegister::Get<Kitchen>();  // the failure leaves nothing behind
    EXPECT_EQ(made, "kitchen ");
}

TEST(GameRegister, FactoriesCountUntilTheServiceIsThere) {
    struct Lamp {
        explicit Lamp(int watts) : watts(watts) {}
        int watts;
    };
    TestEngine test;
    // Lamp has no default constructor, so without a factory it cannot be made.
    EXPECT_THROW(GameRegister::Get<Lamp>(), Error);
    GameRegister::RegisterFactory<Lamp>([] { return std::make_shared<Lamp>(40); });
    EXPECT_EQ(GameRegister::Get<Lamp>().watts, 40);
    // A factory registered after the service exists changes nothing; only Set replaces the
    // service.
    GameRegister::RegisterFactory<Lamp>([] { return std::make_shared<Lamp>(60); });
    EXPECT_EQ(GameRegister::Get<Lamp>().watts, 40);
    GameRegister::Set(std::make_shared<Lamp>(100));
    EXPECT_EQ(GameRegister::Get<Lamp>().watts, 100);
}

}  // namespace
}  // namespace hearth
