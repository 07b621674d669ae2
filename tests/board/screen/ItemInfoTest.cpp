/*
 * Opens the windows that explain an item, one for its family and one for its recipes, and reads
 * what they show. ItemInfo asks the menu to explain a key, lets the window open and writes the
 * chain of levels as text. The tests go through the shipped items, follow the links from one
 * window to the next, and buy from the flash sale. Most play on a local board; the purchase needs
 * the online game, because its result comes from the server.
 */
#include <algorithm>
#include <cctype>

#include "board/screen/info/FamilyBoxChainCell.h"
#include "board/screen/info/FamilyChainLayout.h"
#include "board/screen/info/ItemFamilyCell.h"
#include "board/screen/info/RecipeInfoBox.h"
#include "board/screen/info/RecipePanel.h"
#include "board/screen/info/StarsItemFamilyBox.h"
#include "core/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "tests/board/OnlineGame.h"
#include "tests/board/screen/BoardShell.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {
namespace {

struct ItemInfo : BoardShell {
    ItemInfo() : BoardShell("TOOLS_1 FLOWERS_3") {}

    // As a tap on its info button.
    void Explain(std::string_view key) {
        // The menu decides which of the two windows fits the item, so a test has to ask which one
        // is open.
        menu->ShowMergeOrRewardsBox(GameRegister::Get<ResourceManager>().GetItemByKey(key));
        Run(1);
    }
    int Shown(std::string_view list) const { return TestShell::Find(std::string(list))->ChildCount(); }
    // "2!" is on sale; then whether an arrow leads on.
    std::string Chain() const {
        // A level reads as "?" if it is unknown, then its number, "!" if it is for sale, and ">"
        // or a space for the arrow. "1>2!>?3" is a known first level, a second on sale and an
        // unknown third.
        std::string text;
        for (const Ref<FamilyBoxChainCell>& cell : family.itemsChain->Cells)
            text += (cell->locked->IsActive() ? "?" : "") + cell->count->GetText() + (cell->IsOnSale() ? "!" : "") +
                    (cell->arrow->IsActive() ? ">" : " ");
        return text;
    }

    StarsItemFamilyBox& family = *Windows::Find<StarsItemFamilyBox>();
    RecipeInfoBox& recipes = *Windows::Find<RecipeInfoBox>();
};

// All that stands in the shipped tables. In Russian a word that nobody has translated is seen by its letters.
TEST(ItemInfoTest, ExplainsEveryItem) {
    ItemInfo game;
    // The real tables are needed here, as the test is about their contents.
    SampleBoard::LoadTables();
    Localization::Get().SetCurrent("Russian");
    std::vector<std::string> problems;
    // Collects warnings and errors for as long as the test runs, so also those that come while a
    // window opens or closes.
    const LogListener listener([&](const LogLine& line) {
        if (line.kind != LogKind::Message) problems.push_back(line.message);
    });
    for (const auto& item : GameRegister::Get<ResourceManager>().AllItems()) {
        game.Explain(item->Key());
        const bool isFamily = Windows::IsOpen<StarsItemFamilyBox>();
        // Exactly one of the two must be open: both or neither would fail.
        ASSERT_NE(isFamily, Windows::IsOpen<RecipeInfoBox>()) << item->Key();
        const std::string window = isFamily ? "FamilyBox/Panel" : "RecipeInfoBox/Panel";
        // Cyrillic letters in UTF-8 consist of bytes beyond ASCII, which isalpha doesn't count in
        // the default locale. So a Latin letter gives away an untranslated word, and "{" a
        // placeholder that nobody has filled in.
        for (const Ref<Text>& text : TestShell::Find(window)->GetAllBelow<Text>())
            EXPECT_TRUE(
                std::ranges::none_of(text->GetText(), [](unsigned char c) { return std::isalpha(c) || c == '{'; }))
                << item->Key() << ": " << text->GetText();
        // A picture may lack its sprite only if it is fully transparent, otherwise a blank
        // rectangle would be seen.
        for (const Ref<Image>& image : TestShell::Find(window)->GetAllBelow<Image>())
            EXPECT_TRUE(image->GetSprite() || image->Alpha() == 0) << item->Key() << ": " << image->Path();
        // The window must be gone before the next item, or both could be open at once and the
        // check above would fail.
        game.TapOn(window + "/Close");
        game.Run(1);
    }
    // Comparing with an empty list prints the messages themselves when it fails.
    EXPECT_EQ(problems, std::vector<std::string>());
}

TEST(ItemInfoTest, TellsWhatTheNextTierGivesBesides) {
    ItemInfo game;
    // Only level 2 is known to the player. Level 3 is shown as well because it is the one being
    // explained; 1 stays hidden although it is lower.
    game.player.unlockedItemIds = {GameRegister::Get<ResourceManager>().GetItemByKey("TOOL_BOX_2")->id};
    game.Explain("TOOL_BOX_3");
    EXPECT_EQ(game.Chain(), "?1>2>3>?4 ?5>?6 ");
    EXPECT_EQ(game.Shown("Gives/Items"), 1);
    EXPECT_EQ(game.Shown("NextGives/Items"), 2);
    EXPECT_FALSE(TestShell::Find("Prompt"));
    game.family.HandleCancelClick();
    game.Run(1);
    // The highest level of the family, so the part about the next one isn't built.
    game.Explain("TOOL_BOX_6");
    EXPECT_FALSE(TestShell::Find("NextGives")) << "there is none above it";
}

// From a thing to its bench, to an ingredient, and back: what opened last lies in front.
TEST(ItemInfoTest, LeadsFromOneThingToTheNext) {
    ItemInfo game;
    game.Explain("BAKERY_2");
    // The bakery item has a single recipe, while its bench lists at least four.
    EXPECT_FALSE(TestShell::Find("Recipe2"));
    game.TapOn("RecipeInfoBox/Panel/Bench");
    game.Run(1);
    EXPECT_TRUE(TestShell::Find("Recipe4"));
    game.TapOn("Recipe1/Ingredients/Second");
    game.Run(1);
    EXPECT_EQ(game.TextOf("FamilyBox/Panel/Header/Title"), LocalizedText::Localize("itemfamily.HONEY.name"));
    EXPECT_EQ(game.TextOf("Description"), LocalizedText::Localize("item.HONEY.description"));
    // Closes just the family window in front and leaves the recipes open behind it.
    game.Back();
    game.Run(1);
    EXPECT_FALSE(Windows::IsOpen<StarsItemFamilyBox>());
    EXPECT_TRUE(Windows::IsOpen<RecipeInfoBox>());
}

// Until its time is over, also of what the player doesn't know yet.
TEST(ItemInfoTest, SellsWhatIsInTheFlashSale) {
    ItemInfo game;
    const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
    // Puts one TOOLS_2 for 8 on sale for 450 seconds, explains its family and returns the chain.
    // "bought" counts against a limit of 1, so with 1 the offer is used up.
    const auto offer = [&](AssetKind kind, int bought) {
        const auto price = MakeShared(PriceStructure{.assetKind = kind, .count = 8});
        const auto variant = MakeShared(PurchaseVariantStructure{.price = price, .quantity = bought, .limit = 1});
        const int id = GameRegister::Get<ResourceManager>().GetItemByKey("TOOLS_2")->id;
        const auto product =
            MakeShared(ProductStructure{.content = {{.assetKind = AssetKind::ITEM, .count = 1, .itemId = id}},
                                        .purchaseMethodVariants = {variant}});
        game.player.catalogSections = {MakeShared(CatalogSectionStructure{
            .sectionId = CatalogSectionId::FlashSale, .expiryTime = now + 450, .products = {product}})};
        game.Explain("TOOLS_1");
        const std::string chain = game.Chain();
        // An offer that was shown stays open, since the checks at the end read its cell; otherwise
        // the window closes for the next try.
        if (!chain.starts_with("1>2!")) game.family.HandleCancelClick();
        game.Run(1);
        return chain;
    };
    // Neither a price in stars nor a used-up offer is shown. The third try has credits and
    // something left, so level 2 is shown without "?" though the player doesn't know it.
    EXPECT_EQ(offer(AssetKind::STARS, 0), "1>?2>?3>?4 ?5>?6>?7>?8 ");
    EXPECT_EQ(offer(AssetKind::CREDITS, 1), "1>?2>?3>?4 ?5>?6>?7>?8 ");
    EXPECT_EQ(offer(AssetKind::CREDITS, 0), "1>2!>?3>?4 ?5>?6>?7>?8 ");
    const FamilyBoxChainCell& sold = *game.family.itemsChain->Cells[1];
    EXPECT_EQ(sold.buyBtn->value->GetText(), "8");
    // 450 seconds fill half of the timer.
    EXPECT_NEAR(sold.sellTimer->FillShare(), 0.5, 0.01);
    // Runs just past the end of the offer; the cell has to notice it while the window stays open.
    game.Run(452);
    EXPECT_FALSE(sold.IsOnSale());
}

// Paid for once, also when it is tapped twice.
TEST(ItemInfoTest, WhatIsBoughtThereComesFromTheServer) {
    OnlineGame game;
    // The catalog, and with it the flash sale, has to come from the server before a product can be
    // picked from it.
    game.sync.Resync({[&](const InitialSyncResponse& response) {
        game.player.ApplyProductsCatalog(*response.enterAccount->productsCatalog);
    }});
    game.Run(1);
    game.OpenBoard();
    const auto sale = game.player.GetCatalogSection(CatalogSectionId::FlashSale);
    const Shared<ProductStructure> product = sale->products.front();
    const Shared<const ItemResource> item = GameRegister::Get<ResourceManager>().ItemConfig(*product);
    // Noted before the purchase, so that the price can be compared afterwards.
    const int credits = game.player.Credits(), price = product->Price()->count;
    Windows::Find<StarsItemFamilyBox>()->Show(item);
    game.Run(1);
    const auto& cells = Windows::Find<StarsItemFamilyBox>()->itemsChain->Cells;
    // Levels count from 1, the cells from 0.
    const CommonButton& buy = *cells.at(static_cast<std::size_t>(item->level - 1))->buyBtn;
    // Both taps come without a pause, so the second arrives before the purchase is through. It
    // must not be paid again.
    for (int taps = 0; taps < 2; ++taps) game.Tap(buy.GetTransform().Position().Flat());
    game.Run(2);
    EXPECT_FALSE(Windows::IsOpen<StarsItemFamilyBox>());
    EXPECT_EQ(game.player.inbox.back()->itemId, item->id);
    EXPECT_EQ(game.player.Credits(), credits - price);
    // The bought item is already in the inbox but is still being presented; this ends the
    // presentation, and after it the slot beside the board has to be filled.
    game.Back();  // takes what is shown
    game.ExpectAtRest();
    EXPECT_FALSE(game.window.RewardSlot->IsEmpty());
}

// The piece that any list can use.
TEST(ItemInfoTest, ACellCanCarryAnAward) {
    ItemInfo game;
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    // Built from its template and hung under the menu, so that it can be found and tapped without
    // a list around it.
    SceneObject& object = Instantiate(*Templates::Get().Find("item_family_cell"), &game.menu->Object());
    ItemFamilyCell& cell = *object.Get<ItemFamilyCell>();
    const auto& box = resources.GetItemByKey("TOOL_BOX_3");
    // The second argument says whether the item is known, the third whether it is selected. An
    // unknown one hides its picture and also that it is a generator.
    cell.SetItem(*box, false, true);
    EXPECT_TRUE(cell.unknownIcon->IsActive() && cell.selectedBackground->IsActive());
    EXPECT_FALSE(cell.itemIcon->IsActiveAndEnabled() || cell.generator->IsActive());
    cell.SetItem(*box, true, false);
    EXPECT_TRUE(cell.itemIcon->IsActiveAndEnabled() && cell.generator->IsActive());
    EXPECT_FALSE(cell.awardButton->IsActiveAndEnabled());

    cell.SetAward({.assetKind = AssetKind::CREDITS, .count = 3}, box->id);
    // The cell passes on a callback with its event, and whoever listens calls it once the award
    // has been given. Until then the button stays.
    Action given;
    int asked = 0;
    cell.OnAwardClickEvent.Add([&](int itemId, const Action& onGiven) { asked = itemId, given = onGiven; });
    game.TapOn("item_family_cell/Award");
    EXPECT_EQ(asked, box->id);
    EXPECT_TRUE(cell.awardButton->IsActiveAndEnabled()) << "until the player has it";
    // Now the button and the picture of the award both go.
    given();
    EXPECT_FALSE(cell.awardButton->IsActiveAndEnabled() || cell.awardImage->IsActiveAndEnabled());
}

}  // namespace
}  // namespace hearth
