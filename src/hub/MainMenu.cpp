/*
 * Wires the home screen to the game's services and sends the taps on its buttons and counters on
 * to windows. Init makes the screens known to the rules, then subscribes to changes of profile,
 * configuration, diary, collections and piggy bank; from then on those events drive the counters,
 * the badge and the piggy bank button. Windows that cover everything get their way back from
 * GetOnHideCallback, which must be asked while the board is still open. Taps on play, collections,
 * shop and energy go through RunIfOnline before anything opens.
 */
#include "hub/MainMenu.h"

#include "board/rules/ItemDiscoveryService.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/info/RecipeInfoBox.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ItemResource.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ConfigService.h"
#include "data/sync/Session.h"
#include "economy/rules/PiggyBankController.h"
#include "economy/screen/TestPurchaseBox.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "economy/screen/piggybank/PiggyBankPopup.h"
#include "economy/screen/promotions/PromotionButton.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Music.h"
#include "engine/ui/Button.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "events/screen/race/BoardLessEventPopup.h"
#include "events/screen/wheel/FortuneWheelButton.h"
#include "hub/GuiInfo.h"
#include "hub/InformationPopup.h"
#include "hub/ShopWindows.h"
#include "notices/PopupMessageBehaviour.h"
#include "protocol/message/ConfigsPush.h"
#include "services/screen/TestSignInBox.h"
#include "story/dialog/screen/DialogBoxPresenter.h"
#include "story/diary/rules/DiaryService.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/connection/NetworkIndicator.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/MessageBoxBehaviour.h"
#include "ui/popups/Windows.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/widgets/CommonCell.h"
#include "ui/widgets/ImproveButton.h"
#include "ui/widgets/NotificationLabel.h"
#include "ui/widgets/TestMarker.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GuiInfo);
HEARTHFOLD_COMPONENT(MainMenu);

namespace {

// What it gives is still on its way to the counters.
bool IsOrderHandedIn() {
    // Asked by the taps on stars and credits, which do nothing while it holds. The taps on level
    // and energy don't ask.
    return MergeMenu::Get().TasksPanel->IsTaskCompletion;
}

}  // namespace

// The screens are registered under their interface types, so the rules reach them without knowing
// the window classes. This has to come before any rule looks one up.
void MainMenu::Init() {
    // What the rules want of the screen.
    GameRegister::Set<ShopScreens>(std::make_shared<ShopWindows>());
    GameRegister::Set<DialogPresenter>(std::make_shared<DialogBoxPresenter>());
    AskBeforeTestPurchases();
    TestSignInBox::AskForTestAccounts();
    GameRegister::Get<ItemDiscoveryService>().Init();

    // The event tells of stars and credits only, so energy is passed as true and brought up to
    // date with each profile.
    GameRegister::Get<Session>().ProfileUpdated.Add(
        {this, [this](bool stars, bool credits) { UpdateAllParameters(stars, credits, true); }});
    MergeMenu::Get().Init();
    GameRegister::Get<ConfigService>().ConfigsReceived.Add({this, [this](const ConfigsPush&) { OnConfigsReceived(); }});
    // Called by hand as well, so that settings and bank are set up now and not only when the next
    // configuration comes.
    OnConfigsReceived();
    UpdateAllParameters(true, true, true);

    // Diary and collections share one handler, because the badge shows the sum of both.
    GameRegister::Get<DiaryService>().DiaryChanged.Add(this, &MainMenu::UpdateNotificationBadge);
    GameRegister::Get<FamilyCollectionService>().AwardsChanged.Add(this, &MainMenu::UpdateNotificationBadge);
    GameRegister::Get<PiggyBankController>().Changed.Add(this, &MainMenu::UpdatePiggyBankButton);
    piggyBankButton->SetClickAction([] { Windows::Find<PiggyBankPopup>()->Show(); });
    // Changed only tells of later changes; without this call the button would keep its initial
    // look until the first of them.
    UpdatePiggyBankButton();
}

// Text and visibility are both read afresh from the controller, so the call needs no arguments and
// may be repeated at will.
void MainMenu::UpdatePiggyBankButton() {
    const PiggyBankController& bank = GameRegister::Get<PiggyBankController>();
    piggyBankButton->SetVisible(bank.IsAvailable());
    piggyBankButton->SetText(bank.GetProgressText());
}

// Runs again with each configuration, so whatever it calls must bear being called more than once.
void MainMenu::OnConfigsReceived() {
    Windows::Find<SettingsMenu>()->Init();
    Windows::Find<BankMenu>()->Refresh();
}

void MainMenu::Show(bool stars, bool credits, bool energy) {
    // Whatever slowed or stopped the game's time before, the home runs at normal speed.
    Clock::Get().SetTimeScale(1);
    Object().SetActive(true);
    UpdateAllParameters(stars, credits, energy);
}

void MainMenu::Hide() {
    Object().SetActive(false);
}

bool MainMenu::IsShowed() const {
    return Object().IsActive();
}

void MainMenu::OpenBank() {
    BankMenu& bank = *Windows::Find<BankMenu>();
    // The way back is settled here, before the bank shows, while the board is still as the player
    // left it. The second callback looks for an open board only when the bank runs it: it then
    // hides the board at once, or else the home.
    bank.Show(GetOnHideCallback(), [] {
        if (const auto board = Windows::Find<MergeMenu>(); Windows::IsOpen(board))
            board->InstantHide();
        else
            GameRegister::Get<AppMenu>().ShowHome(false);
    });
    bank.ScrollToTop();
}

// The choice is made when this is called, not when the returned action runs. Asked after the board
// has been hidden, it would lead to the home. The board's id is copied into the action, so opening
// another board context in the meantime doesn't change which one comes back.
Action MainMenu::GetOnHideCallback() const {
    const auto board = Windows::Find<MergeMenu>();
    if (!Windows::IsOpen(board)) return [] { GameRegister::Get<AppMenu>().ShowHome(true); };
    return [board, id = GameRegister::Get<CurrentBoardContext>().BoardId] {
        board->Show(id, PopupAnimationKind::DownUpBounce);
    };
}

void MainMenu::ShowMergeOrRewardsBox(const Shared<const ItemResource>& item) {
    const Shared<const BenchRecipeResource> recipe = GameRegister::Get<ResourceManager>().GetRecipeProducing(*item);
    // A recipe that produces the item comes first, and then it is the only one shown. Failing
    // that, a bench shows its own recipes, provided there are no more than
    // BenchMaxRecipeRequirement; a bench with more of them, like any other item without a recipe,
    // gets the family box.
    const bool isAboutRecipes =
        recipe || (item->IsBench() && item->benchRecipes.size() <= RecipeInfoBox::BenchMaxRecipeRequirement);
    if (isAboutRecipes)
        Windows::Find<RecipeInfoBox>()->Show(item->nameKey, recipe ? std::vector{recipe} : item->benchRecipes);
    else
        Windows::Find<IFamilyInfoBox>()->Show(item);
}

void MainMenu::ShowLevelNeeded(int level) {
    // There are two variants of the window, picked by whether the player could level up right now.
    const auto window = Windows::Find<InformationPopup>(topMenu->CanLevelUp ? "LockQuestLevel" : "LockQuest");
    // A second tap while the window is open changes nothing, not even the number in it.
    if (!window || Windows::IsOpen(window)) return;
    window->text->SetValue(std::to_string(level));
    window->Show();
}

// Tells where race points should fly to. The order decides: an open race window wins over an open
// board, and the button of the home is what remains when neither is open.
SceneObject& MainMenu::PlaceOfRacePoints() const {
    if (const auto race = Windows::Find<BoardLessEventPopup>(); Windows::IsOpen(race))
        return race->currencyIcon->Object();
    if (Windows::IsOpen<MergeMenu>()) return MergeMenu::Get().TasksPanel->boardLessEventCell->Object();
    return boardLessEventBtn->Object();
}

void MainMenu::UpdateNotificationBadge() {
    // With 2 unread diary entries and 3 awards waiting, the bubble gets 5.
    notificationLabel->SetCountOnRedBubble(GameRegister::Get<DiaryService>().GetUnreadCount() +
                                           GameRegister::Get<FamilyCollectionService>().Model().CountAllAwards());
}

void MainMenu::OnPlayButtonClick() {
    GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline([] { MergeMenu::Get().ShowMainBoard(); });
}

void MainMenu::OnCollectionButtonClick() {
    GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline([] { Windows::Find<FamilyCollectionPopup>()->Show(); });
}

void MainMenu::OnShopButtonClick() {
    GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline({this, &MainMenu::OpenBank});
}

// The level and the energy take the shop's place, if that is open.

void MainMenu::OnLevelUpClick() {
    // The level window is opened from the callback given to Hide, not on the line after it, so
    // that the bank decides when its place is free.
    topMenu->Press(*topMenu->levelUpButton,
                   [] { Windows::Find<BankMenu>()->Hide([] { Windows::Find<LevelUpBox>()->Show(); }); });
}

void MainMenu::OnEnergyClick() {
    topMenu->Press(*topMenu->energyBtn, [] {
        // The connection is asked about before the bank is hidden; if the action isn't run, an
        // open bank stays where it is.
        GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline(
            [] { Windows::Find<BankMenu>()->Hide([] { Windows::Find<EnergyPurchaseMenu>()->Show(); }); });
    });
}

// Also does nothing when the home part of the game is switched off by IsVisibleMeta, since the
// window would point to a place that can't be visited.
void MainMenu::OnStarsClick() {
    // It leads to the home.
    if (IsOrderHandedIn() || !GameSettings::IsVisibleMeta) return;
    topMenu->Press(*topMenu->starsBtn, [] { Windows::Find<InformationPopup>("StarInfo")->Show(); });
}

void MainMenu::OnCreditsClick() {
    // Goes through the shop button's handler rather than straight to OpenBank, so the connection
    // is checked here too.
    if (!IsOrderHandedIn()) topMenu->Press(*topMenu->creditsBtn, {this, &MainMenu::OnShopButtonClick});
}

// Counts frames, not time: ten frames are about a sixth of a second at 60 frames per second, and a
// third at 30.
Routine MainMenu::PlayMainThemeLater() {
    for (int frame = 0; frame < 10; ++frame) co_await NextFrame();
    Music::Get().Controller("MainThemeController").Start("MainTheme");
}

}  // namespace hearth
