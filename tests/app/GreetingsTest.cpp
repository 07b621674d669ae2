#include "app/start/LoginSteps.h"
#include "data/sync/Session.h"
#include "economy/rules/PiggyBankController.h"
#include "economy/rules/PopupQueue.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"

namespace hearth {
namespace {

// The windows that opened by themselves, in their order; the player looks at each for a while.
std::string Greetings(OnlineGame& game) {
    std::string greetings;
    for (double time = 0; time < 60; time += 0.5) {
        game.Run(0.5);
        for (const char* name : {"Rewards", "Letter", "Bank", "Race", "MarathonPopup", "PiggyBankPopup"}) {
            if (!Windows::IsOpen(name)) continue;
            greetings += std::string(name) + " ";
            game.Run(3);
            game.Back();
            while (Windows::IsOpen(name)) game.Run(0.1);
        }
    }
    return greetings;
}

TEST(Greetings, EachWindowComesOnceAndInItsTurn) {
    OnlineGame game;
    GameSettings::PiggyBankUnlockLevel = 1;
    game.player.piggyBank =
        MakeShared(PiggyBankStructure{.maxBorder = 300, .minBorder = 100, .currentAmount = 300, .paymentId = "x"});
    auto offer = MakeShared(ProductStructure{.productType = ProductType::Offer, .meta = R"({"showOnLogin": true})"});
    offer->purchaseMethodVariants = {MakeShared(PurchaseVariantStructure{
        .purchaseKey = "hearthfold.offer.starter", .limit = 1, .expiryTime = 2'000'000'000, .productName = "starter"})};
    auto catalog = MakeShared<ProductsCatalogStructure>();
    catalog->catalogSections = {MakeShared(CatalogSectionStructure{
        .sectionId = CatalogSectionId::Offers, .expiryTime = 2'000'000'000, .products = {offer}})};

    GameRegister::Get<Session>().LoggedIn.Add(RunLoginSteps);
    const GenericAwardStructure crystals{.assetKind = AssetKind::CREDITS, .count = 3},
        chest{.assetKind = AssetKind::ITEM, .count = 1, .itemId = SampleBoard::Make("CHEST_1")->itemId};
    GameRegister::Get<Session>().OnLoginResponse(
        {.productsCatalog = catalog,
         .onLoginRewards = {{.reward = {crystals}}, {.reward = {chest}}, {.messageEn = "Hello", .reward = {chest}}}});
    EXPECT_EQ(Greetings(game), "Rewards Letter Bank PiggyBankPopup ");
    EXPECT_EQ(GameRegister::Get<PopupQueue>().Count(), 0u);
    game.ExpectAtRest();
}

}  // namespace
}  // namespace hearth
