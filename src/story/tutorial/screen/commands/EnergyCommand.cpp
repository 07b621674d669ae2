/*
 * Keeps a stage going while the energy menu still holds the tutorial's energy, and points at the
 * menu's container of cells.
 */
#include "story/tutorial/screen/commands/EnergyCommand.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "ui/hud/IEnergyMenu.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

bool EnergyCommand::CheckReady() {
    const auto menu = Windows::Find<IEnergyMenu>();
    return menu && GameRegister::Get<PlayerProfile>().Level() <= GameSettings::TutorialEnergyMaxLevel &&
           menu->GetTutorialEnergyStructure() &&
           (ScreenStateQuery().IsOnlyEnergyPurchaseOpen() || menu->IsFreeEnergyOnItsWay()) && OnlineCheck::IsOnline();
}

// Stricter than CheckReady: energy must have run out for the stage to start, but not for it to go
// on. CheckReady comes first, as it proves that the menu exists.
bool EnergyCommand::CanStart() {
    return CheckReady() && Windows::Find<IEnergyMenu>()->WasEnergyEmpty();
}

bool EnergyCommand::CheckCompleted() {
    const auto menu = Windows::Find<IEnergyMenu>();
    // A missing menu doesn't count as completed.
    return menu && !menu->GetTutorialEnergyStructure();
}

TutorialCommand::Targets EnergyCommand::GetTargets() const {
    return {&Windows::Find<IEnergyMenu>()->CellsContainer()->Object()};
}

}  // namespace hearth
