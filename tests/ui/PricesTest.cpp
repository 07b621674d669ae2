#include <gtest/gtest.h>

#include "TestShell.h"
#include "core/LocalizedText.h"
#include "notices/PurchaseErrorMessages.h"
#include "notices/Toast.h"
#include "tests/data/SmallGame.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "ui/prices/PriceFormatter.h"

namespace hearth {
namespace {

TEST(PricesTest, AreWrittenAsTheStoreWritesThem) {
    const TestEngine test;
    ScriptedDevice& device = ScriptedDevice::Use();
    EXPECT_EQ(PriceFormatter::FormatPrice(1234.5), "1234.50");
    device.language = "Russian";
    EXPECT_EQ(PriceFormatter::FormatPrice(1234.5), "1234,50");

    struct Case {
        double price;
        const char* text;
        const char* then;  // how 1234567.5 is written
    };
    for (const Case& c : {Case{4.99, "$4.99", "$1,234,567.50"}, Case{1099, "1\u00A0099,00\u00A0₽", "1 234 567,50 ₽"},
                          Case{4.99, "", "1 234 567,50 ₽"}, Case{4.99, "4.99 gold", "1 234 567,50 ₽"},
                          Case{120, "¥120", "¥1,234,568"}, Case{4.99, "4,99 €", "1.234.567,50 €"}}) {
        PriceFormatter::DetectPriceCulture(c.price, c.text);
        EXPECT_EQ(PriceFormatter::FormatPrice(1234567.5), c.then) << c.text;
    }
}

TEST(PricesTest, WhatAProductGivesIsReadFromItsText) {
    const SmallGame game;
    const int mug = game.resources.GetItemByKey("mug_2")->id;
    const auto read =
        PriceFormatter::ParsePaymentParams("ENERGY : 50,\n mug_2:3,, LOOT_BOX:mug_2, CREDITS:many, credits, STARS");
    EXPECT_EQ(read, (std::vector<GenericAwardStructure>{{AssetKind::ENERGY, 50, -1},
                                                        {AssetKind::ITEM, 3, mug},
                                                        {AssetKind::ITEM, 1, mug},
                                                        {AssetKind::CREDITS, 1, -1},
                                                        {AssetKind::FREE, 1, -1},
                                                        {AssetKind::STARS, 1, -1}}));
    EXPECT_EQ(PriceFormatter::GetFirstItem(" mug_2 : 5, mug_1")->id, mug);
    EXPECT_FALSE(PriceFormatter::GetFirstItem("ENERGY:5"));
    EXPECT_FALSE(PriceFormatter::GetFirstItem(""));
}

TEST(PricesTest, EachFailureOfAPurchaseIsToldInItsWay) {
    struct Case {
        ServerResultCode code;
        const char *toast, *box;  // as their terms
    };
    for (const Case& c :
         {Case{ServerResultCode::NOT_ENOUGH_CREDITS, "BankNotEnoughResources", ""},
          Case{ServerResultCode::NOT_ENOUGH_ENERGY, "PurchaseError", ""},
          Case{ServerResultCode::ALREADY_PURCHASED, "", "AlredyPurchasedError"},
          Case{ServerResultCode::WIPE_LIMIT_REACHED, "", "WipeLimitExhausted"},
          Case{ServerResultCode::ALREADY_WIPED, "", ""}, Case{static_cast<ServerResultCode>(99), "", "PurchaseError"},
          Case{ServerResultCode::NET_NO_RESPONSE, "", ""}}) {
        TestShell shell;
        const std::string crystals = LocalizedText::Localize("NotEnoughCrystalls");
        const std::string toast = LocalizedText::Localize(c.toast, crystals), box = LocalizedText::Localize(c.box);
        std::string told;
        PurchaseErrorMessages::ShowError(c.code, "", [&](const std::string& text) { told = text; });
        shell.Run(0.3);
        const auto& toasts = shell.menu->popupMessage->pool->ActiveObjects();
        EXPECT_EQ(toasts.empty() ? "" : toasts[0]->GetBelow<Text>()->GetText(), toast);
        EXPECT_EQ(GameRegister::Get<MessageBoxService>().IsShown() ? shell.TextOf("Message") : "", box);
        EXPECT_EQ(told, toast + box);
    }
}

}  // namespace
}  // namespace hearth
