/*
 * Checks when the game asks for a rating, points to other games or shows weekly and discounted
 * offers, and that each is given or sold once. The fixture alters the server's tables, logs in
 * again and fetches the catalogue before it starts the rating button. AskedAt then plays a return
 * from the board at a chosen level and tells which window came. Time is steered in two ways: by
 * running the game for some seconds, or by setting the server's clock for spans of weeks.
 */
#include "core/LocalizedText.h"
#include "data/platform/PlatformServices.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/rules/promotions/PromotionService.h"
#include "economy/screen/promotions/DiscountOfferPopup.h"
#include "economy/screen/promotions/OneTimeOfferPopup.h"
#include "economy/screen/promotions/PromotionButton.h"
#include "economy/screen/promotions/PromotionPopup.h"
#include "engine/system/Preferences.h"
#include "notices/ShopScreens.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

struct Promotions : OnlineGame {
    Promotions() {
        OpenServerAgain([this] {  // the server gives the presents at once; the game asks later
            // The file is read anew for each row, because the first pass has already rewritten it.
            for (const char* row : {"\"rate.app\"", "\"cross.promo\""}) {
                const std::string all = *ReadFile(tables / "rules/shop.json");
                // Finds the row first and then the next level limit behind it. The text from there
                // up to the closing brace is cut out and the brace stays, so a row ending in ,
                // "fromLevel": 5} would end in }. If nothing is found, substr throws.
                const std::size_t level = all.find(", \"fromLevel\"", all.find(row));
                ReplaceFile(tables / "rules/shop.json", all.substr(0, level) + all.substr(all.find('}', level)));
            }
            // The new text starts with the bracket it replaces, so the payment becomes the first
            // entry of the list.
            ChangeTable(tables, "configs/payments.json", "[", R"([{"id": 999, "namePayment": "test.discount",
                "codePayment": "1", "paymentTypeKey": "DISCOUNT_OFFER", "priceString": "CASH:0.99",
                "paymentParams": "CREDITS:320, ENERGY:5", "isActive": true, "iconName": "crystals_4"},)");
        });
        LogInAgain();
        // The answer needs a moment to arrive, and the button below is started only after that.
        GameRegister::Get<CatalogService>().RequestCatalog();
        Run(1);
        GameSettings::IsVisibleMeta = true;
        menu->rateAppRewardButton->Init();
    }
    // What the player is asked after leaving the board.
    std::string AskedAt(int level) {
        player.SetLevel(level);
        OpenBoard();
        window.Hide({.offersPromotions = true});
        Run(3);
        // The rating is looked for first, so its name would be returned if both were open.
        for (const char* name : {"RateApplicationPopup", "CrossPromoPopup"})
            if (Windows::IsOpen(name)) return name;
        return "nothing";
    }
    // Kept out of the constructor because one test first needs a game without a discount. The
    // limit of 1 makes the offer end with its first purchase. A new login and a new catalogue are
    // needed for the game to learn of it.
    void OfferDiscount() {
        OpenServerAgain([this] {
            ChangeTable(tables, "rules/shop.json", R"({"section": 6,)", R"({"section": 6, "type": 55,
                "name": "test.discount.1", "content": "CREDITS:320", "prices": "CASH", "limit": 1, "fromLevel": 1,
                "days": 3, "pauseDays": 4, "meta": "{}"}, {"section": 6,)");
        });
        LogInAgain();
        GameRegister::Get<CatalogService>().RequestCatalog();
        Run(1);
    }
    void Close(const std::string& popup) {
        TapOn(popup + "/Panel/Close");
        Run(1);
    }
};

TEST(Promotions, TheRatingIsAskedForAtLevel8AndNeverAgainAfterNever) {
    Promotions game;
    EXPECT_EQ(game.AskedAt(4), "nothing");
    EXPECT_EQ(game.AskedAt(6), "CrossPromoPopup");
    game.Close("CrossPromoPopup");
    EXPECT_EQ(game.AskedAt(6), "nothing") << "once a level is enough";
    EXPECT_EQ(game.AskedAt(7), "CrossPromoPopup");
    game.Close("CrossPromoPopup");
    EXPECT_EQ(game.AskedAt(8), "RateApplicationPopup");
    // Closing settles the matter for this level only: level 8 stays quiet, level 9 asks again.
    game.Close("RateApplicationPopup");
    EXPECT_EQ(game.AskedAt(8), "nothing");
    EXPECT_EQ(game.AskedAt(9), "RateApplicationPopup") << "closing is no answer";
    // From here on neither window comes, not even at level 30.
    game.TapOn("RateApplicationPopup/Panel/Never");
    game.Run(1);
    EXPECT_EQ(game.AskedAt(8), "nothing");
    EXPECT_EQ(game.AskedAt(30), "nothing");
    // The refusal is kept as -1 in the preferences.
    EXPECT_EQ(Preferences::Get().Int("RateAppShowedPrefs3"), -1);
}

TEST(Promotions, NothingIsAskedOverTheWindowAboutStars) {
    Promotions game;
    game.player.SetLevel(8);
    game.OpenBoard();
    // At level 8 the way home would bring the rating at once, but the window about stars is open
    // and goes first.
    GameRegister::Get<ShopScreens>().ShowNotEnough(AssetKind::STARS);  // it leads home
    game.Run(4);
    EXPECT_TRUE(Windows::IsOpen("StarInfo"));
    EXPECT_FALSE(Windows::IsOpen("RateApplicationPopup"));
    // The question was put off, not dropped: it comes once the other window is closed.
    game.TapOn("StarInfo/Panel/Close");
    game.Run(3);
    EXPECT_TRUE(Windows::IsOpen("RateApplicationPopup"));
}

TEST(Promotions, WhoRatesGetsThePresentOnce) {
    Promotions game;
    const int credits = game.player.Credits();
    ASSERT_EQ(game.AskedAt(8), "RateApplicationPopup");
    // The delay keeps the first request unanswered while the second tap arrives, the moment in
    // which a present could be given twice.
    game.server->Plan({.kind = Fault::Kind::Delay, .seconds = 2});
    game.TapOn("RateApplicationPopup/Panel/Rate");
    game.TapOn("RateApplicationPopup/Panel/Rate");
    game.Run(8);
    // Comparing with a list of one link also checks that the store was opened only once.
    EXPECT_EQ(dynamic_cast<ScriptedDevice&>(Device::Get()).openedLinks,
              std::vector{GameRegister::Get<PlatformServices>().StoreUrl()});
    EXPECT_EQ(game.player.Credits(), credits + 10);
    EXPECT_FALSE(GameRegister::Get<RateAppService>().IsButtonAvailable());
    EXPECT_EQ(game.AskedAt(8), "nothing");
    game.ExpectAtRest();
}

TEST(Promotions, ThereIsAButtonWhileThereIsAServer) {
    Promotions game;
    // A new player is below the usual level, and the button would stay hidden whatever the
    // connection.
    GameSettings::RateAppPopupLevel = 1;
    game.menu->rateAppRewardButton->Init();
    // Going back online at the end shows that the button returns and is not just taken away.
    for (const bool isOnline : {true, false, true}) {
        dynamic_cast<ScriptedDevice&>(Device::Get()).isOnline = isOnline;
        game.Run(2);
        EXPECT_EQ(game.menu->rateAppRewardButton->IsActiveAndEnabled(), isOnline);
    }
}

TEST(Promotions, TheOfferOfTheWeekComesOnceAWeek) {
    Promotions game;
    OneTimeOfferPopup& popup = *Windows::Find<OneTimeOfferPopup>();
    // Sets the clock, tries to show the offer and notes whether it opened. The window is then
    // switched off directly, so that the next call starts with it closed.
    const auto isShownAt = [&](std::int64_t time, void (OneTimeOfferPopup::*show)()) {
        GameRegister::Get<ServerClock>().SetServerTime(time);
        (popup.*show)();
        const bool isShown = popup.IsActiveAndEnabled();
        popup.Object().SetActive(false);
        game.Run(1);
        return isShown;
    };
    constexpr std::int64_t now = 1'900'000'000, week = 604800;
    EXPECT_TRUE(isShownAt(now, &OneTimeOfferPopup::ShowCoinsOffer));
    // Exactly a week is not yet enough, one second more is. This refused attempt must not start
    // the week anew, or the later one would fail as well.
    EXPECT_FALSE(isShownAt(now + week, &OneTimeOfferPopup::ShowCoinsOffer));
    EXPECT_TRUE(isShownAt(now + week, &OneTimeOfferPopup::ShowCreditsOffer)) << "it has a week of its own";
    EXPECT_TRUE(isShownAt(now + week + 1, &OneTimeOfferPopup::ShowCoinsOffer));
    // Written into the profile as a purchase would leave it; nine weeks later the offer still
    // stays away.
    game.player.offerPayments["hearthfold.one.time.offer.coins.1"] = now;
    EXPECT_FALSE(isShownAt(now + 9 * week, &OneTimeOfferPopup::ShowCoinsOffer)) << "it was bought, and comes once";
}

TEST(Promotions, TheButtonOfADiscountCountsTheSecondsOfItsLastMinute) {
    Promotions game;
    PromotionButton& button = *game.menu->discountPopupButton;
    // After half a second about 61 of the 62 seconds are left, which reads as one minute. Four
    // seconds later fewer than 60 remain and the label changes to seconds.
    GameRegister::Get<DiscountOfferService>().SetDiscountOffer(
        {"test.discount.1", GameRegister::Get<ServerClock>().Now() + 62});
    button.Init();
    game.Run(0.5);
    EXPECT_EQ(button.label->GetText(), "01 " + LocalizedText::Localize("MinutesShort"));
    game.Run(4);
    EXPECT_TRUE(button.label->GetText().ends_with(" " + LocalizedText::Localize("SecondsShort")));
}

TEST(Promotions, ADiscountEndsWithItsTimeOrWhenItWasUsed) {
    Promotions game;
    DiscountOfferPopup& popup = *Windows::Find<DiscountOfferPopup>();
    // Without a discount, Show opens nothing.
    popup.Show();
    EXPECT_FALSE(popup.IsActiveAndEnabled());
    GameRegister::Get<DiscountOfferService>().SetDiscountOffer(
        {"hearthfold.currency.credits.1", GameRegister::Get<ServerClock>().Now() + 5});
    popup.Show();
    // Of the 5 seconds about 3 are left here, so the window is open; the 6 seconds that follow
    // pass the end, and it must close by itself.
    game.Run(2);
    EXPECT_TRUE(popup.IsActiveAndEnabled());
    game.Run(6);
    EXPECT_FALSE(popup.IsActiveAndEnabled());

    // Of the catalogue's offers it is the one that has a window and a button of its own.
    DiscountOfferService& service = GameRegister::Get<DiscountOfferService>();
    // From here the discount comes from the server's catalogue and not from a direct call.
    game.OfferDiscount();
    ASSERT_TRUE(service.IsRunning());
    for (const OfferData& offer : GameRegister::Get<OfferService>().Offers())
        EXPECT_NE(offer.purchaseKey, "test.discount.1");
    game.menu->discountPopupButton->Init();
    game.Run(1);
    const int credits = game.player.Credits();
    game.TapOn("Discount/Plate");
    game.Run(1);
    // The two are 320 credits and 5 energy, as the payment lists them; the shop's own row names
    // only the credits.
    EXPECT_EQ(popup.Object().GetAllBelow<CommonRewardCell>().size(), 2u) << "all that it gives";
    game.TapOn("DiscountOfferPopup/Panel/Buy");
    game.Run(1);
    game.TapOn("Ok");  // it is a test purchase
    game.Run(5);
    EXPECT_EQ(game.player.Credits(), credits + 320);
    // The offer's time is not over yet; the single purchase it allows has ended it, and the button
    // goes with it.
    EXPECT_FALSE(service.IsRunning());
    EXPECT_FALSE(game.menu->discountPopupButton->IsActiveAndEnabled());
}

}  // namespace
}  // namespace hearth
