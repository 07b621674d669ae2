/*
 * Runs the hub window: sets up its parts, shows and hides it, and sends clicks on to the window
 * concerned. Init comes first, because it prepares the board and settings menus and records the
 * layer that ShowMergeOrRewardsBox later relies on. Windows are checked for presence before use,
 * since the layout may omit them. Actions that need the server go through
 * ConnectionStatusPresenter.
 */
#include "ui/hub/MainMenu.h"

#include "board/rules/ItemDiscoveryService.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/resources/ItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "events/screen/choicebox/ChoiceBoxPopup.h"
#include "quests/screen/level/LevelUpBox.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/connection/NetworkIndicator.h"
#include "ui/hub/GuiInfo.h"
#include "ui/hub/IFamilyInfoBox.h"
#include "ui/hub/IQuestBox.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/AdvertisingRewardsPopup.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/ExitConfirmation.h"
#include "ui/popups/GdprPopup.h"
#include "ui/popups/InformationPopup.h"
#include "ui/popups/MessageBoxBehaviour.h"
#include "ui/popups/PopupMessageBehaviour.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/widgets/CommonCell.h"
#include "ui/widgets/ImproveButton.h"
#include "ui/widgets/NotificationLabel.h"
#include "ui/widgets/TestMarker.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GuiInfo);
HEARTHFOLD_COMPONENT(MainMenu);

namespace {

// Inclusive: a bench with 5 recipes still counts as small, one with 6 does not.
constexpr std::size_t MostRecipesOfASmallBench = 5;

}  // namespace

void MainMenu::Init() {
    NotYet("the daily quests");
    NotYet("the badge of the diary and the collections");
    GameRegister::Get<ItemDiscoveryService>().Init();
    SetTopMenuParent();
    if (tasksBox) NotYet("the quest window that the list of quests opens");
    if (familyCollectionPopup) NotYet("the collections");
    if (mergeMenu) mergeMenu->Init();
    if (settingsMenu) settingsMenu->Init();
    UpdateAllParameters(true, true, true);
    // Read once, before ShowMergeOrRewardsBox starts to reorder the windows; reading it later
    // could pick up the lower place. Without a box it stays 0.
    if (const Ref<Component> box = itemFamilyBox.As<Component>()) familyBoxSiblingIndex_ = box->Object().SiblingIndex();
    if (piggyBankButton) NotYet("the piggy bank behind its button");
}

void MainMenu::OnConfigsReceived() {
    // Init has already called this once, so SettingsMenu::Init has to bear being run again.
    if (settingsMenu) settingsMenu->Init();
}

void MainMenu::Show(bool stars, bool credits, bool energy) {
    // Time runs at normal speed whenever the hub appears, whatever scale was set before. Hide
    // leaves the scale as it is.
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

void MainMenu::ShowMergeOrRewardsBox(const Shared<const ItemResource>& item) {
    const Shared<const BenchRecipeResource> recipe = GameRegister::Get<ResourceManager>().GetRecipeProducing(*item);
    // A recipe that produces the item decides at once, whatever the item is. Otherwise a bench
    // with 5 recipes counts as being about recipes, while one with 6, or an item that is no bench,
    // leads to the family. The item is dereferenced unchecked and must not be null.
    const bool isAboutRecipes = recipe || (item->IsBench() && item->benchRecipes.size() <= MostRecipesOfASmallBench);
    // The one that opens lies above the other: each may open the other in turn.
    const Ref<Component> family = itemFamilyBox.As<Component>();
    // Both places derive from the recorded index, so repeated calls don't drift. With 7 recorded,
    // the window that opens gets 7 and the other 6.
    const int above = familyBoxSiblingIndex_, below = above - 1;
    if (recipeInfoBox) recipeInfoBox->Object().SetSiblingIndex(isAboutRecipes ? above : below);
    if (family) family->Object().SetSiblingIndex(isAboutRecipes ? below : above);
    if (isAboutRecipes)
        NotYet("the window with the recipes of an item");
    else if (itemFamilyBox)
        itemFamilyBox->Show(item);
}

void MainMenu::OnPlayButtonClick() {
    // The board menu is checked inside the callback, when it is about to be used, not at the
    // click.
    GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline({this, [this] {
                                                                    if (mergeMenu) mergeMenu->ShowMainBoard();
                                                                }});
}

void MainMenu::OnCollectionButtonClick() {
    // Without the popup in the layout the click does nothing, and the connection isn't asked about
    // either.
    if (familyCollectionPopup)
        GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline([] { NotYet("the collections"); });
}

void MainMenu::OnExit() {
    ExitConfirmation::RequestExit();
}

}  // namespace hearth
