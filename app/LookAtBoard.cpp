/*
 * Sets up a board in the middle of a game without a server and opens the merge screen on it.
 * LookAtBoard fills the objects in GameRegister first: tables, player, orders, a recharging item
 * and two bubbles. Only then does it build the interface and start the services, which work on
 * that same state. The order counts, because items are made from the tables and the screen should
 * find the board complete.
 */
#include "app/LookAtBoard.h"

#include "app/SampleBoard.h"
#include "board/rules/RechargeService.h"
#include "board/screen/MergeMenu.h"
#include "core/GameSettings.h"
#include "core/Ticker.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/system/Localization.h"
#include "engine/system/Preferences.h"
#include "hub/GuiInfo.h"
#include "hub/MainMenu.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "ui/hud/AppMenu.h"
#include "ui/popups/MessageBoxBehaviour.h"

namespace hearth {

namespace {

// Seven items a line, with cells counted from 0 through all lines. The blank at the end of a line
// is needed because the literals are joined: without it ?TOOLS_4 and TOOLS_2 would be read as one
// word.
constexpr const char* Board =
    "TOOL_BOX_4 TOOLS_1 TOOLS_1 TOOLS_3 PAINT_2 PAINT_3 ?TOOLS_4 "
    "TOOLS_2 PLANTER_3 FLOWERS_1 FLOWERS_2 TOOLS_5 #PAINT_3 ?HONEY_3 "
    "FLOWERS_3 FLOWERS_1 - HARVEST_2 HARVEST_3 #TOOLS_3 ?TOOLS_5 "
    "HIVE_3 HONEY_1 - - STOVE_3 #FLOWERS_4 ?CRYSTALS_2 "
    "HONEY_2 BAKERY_2 TOOL_BOX_3 - COINS_2 #HARVEST_4 ?CHEST_1 "
    "CHEST_1 CHOICE_BOX_1 REWARD_BOX_1 ENERGY_2 EXP_2 #TOOLS_6 ?PAINT_5 "
    "SPLIT_BOOSTER_1 TIER_UP_BOOSTER_1 CRYSTALS_4 FLOWERS_6 BAKERY_4 #TOOL_BOX_3 ?FLOWERS_6 "
    "#TOOLS_2 #PLANTER_2 #TOOLS_7 #HONEY_4 #ENERGY_2 ?SACK_2 ?HARVEST_5 "
    "?TOOLS_6 ?FLOWERS_5 ?PAINT_4 ?CHEST_2 ?TOOLS_8 ?HARVEST_6 ?PLANTER_4";

MainMenu& BeginInterface() {
    const GuiInfo& info = *Instantiate(*Templates::Get().Find("interface")).Get<GuiInfo>();
    GameRegister::Get<AppMenu>().Hud = info.mainMenu;
    GameRegister::Get<MessageBoxService>().Bind(info.msgBox);
    GameRegister::Get<LoadingOverlay>().Bind(info.loadingPopup);
    PopupMessage& toasts = GameRegister::Get<PopupMessage>();
    // The view is given before the ticker gets the toasts, so that their first tick finds it.
    toasts.Init(info.mainMenu->popupMessage);
    GameRegister::Get<Ticker>().Add(toasts);
    Instantiate(*Templates::Get().Find("audio"));
    return *info.mainMenu;
}

}  // namespace

void LookAtBoard() {
    Localization::Get().Load(ContentFolder() / "texts");
    GameSettings::MainServer.IsProduction = true;  // without the notes for testers
    SampleBoard::LoadTables();
    SampleBoard::BeginPlayer(Board);
    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    // BeginPlayer gave the inventory six places. Three are filled here, and Fill leaves the others
    // null.
    SampleBoard::Fill(player.inventory, "TOOLS_4 CLONE_ITEM_BOOSTER_1 HONEY_3");
    player.inbox = {SampleBoard::Make("COINS_1"), SampleBoard::Make("TOOL_BOX_2")};
    SampleBoard::BeginOrders({"TOOLS_3 PAINT_4", "HONEY_4 BAKERY_2 FLOWERS_3", "HARVEST_3 TOOLS_2"});
    // LoadTables has set this clock. The times below count from it: 25 seconds for the item on the
    // board, 40 for each bubble.
    const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
    // Cell 30 is the TOOL_BOX_3 in the fifth line of Board, and cell 8, used below, is the
    // PLANTER_3 in the second. Both must hold items, since "-" makes a null cell.
    GridItem& empty = *player.mergeGrid[30];
    empty.storedItems = 0;
    empty.onRechargeTill = now + 25;
    player.mergeGrid[8]->BoostedParams.higherTierItems = 3;

    const auto addBubble = [&](const char* content, const char* place) {
        const Shared<GridItem> bubble = SampleBoard::Make(content);
        bubble->isBubble = true;
        // The string_view makes this a comparison of the text; two plain pointers would be
        // compared by address.
        bubble->bubbleResId = content == std::string_view("CRYSTALS_2") ? 2 : 1;
        // Read before the bubble is pushed: the first one finds the list empty and gets true, the
        // second gets false.
        bubble->isAdsRely = player.bubbles.empty();
        bubble->onRechargeTill = now + 40;
        player.bubbles.push_back(bubble);
        // The key contains the uid that Make has assigned, so the place can only be stored once
        // the bubble exists.
        Preferences::Get().SetText("BubbleLocalPos" + std::to_string(bubble->uid), place);
    };
    addBubble("TOOLS_4", "-150:280");
    addBubble("CRYSTALS_2", "0:-20");

    BeginInterface().Init();
    RechargeService& recharge = GameRegister::Get<RechargeService>();
    recharge.Init();
    GameRegister::Get<Ticker>().Add(recharge);
    MergeMenu::Get().Show(PopupAnimationKind::DownUpBounce, true);
    // As players see it: with the way home, though there is none here.
    MergeMenu::Get().BackBtn->SetActive(true);
    MergeMenu::Get().SettingsBtn->SetActive(false);
    // There is no server here, and nobody misses it.
    GameRegister::Get<NetworkMonitor>().StateChanged.Raise({.reachable = true, .quality = 1});
}

}  // namespace hearth
