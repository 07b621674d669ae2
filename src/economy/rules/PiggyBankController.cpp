/*
 * Turns the piggy bank in the player's profile into what the player sees: amounts, a progress text
 * and the payment that opens it. OnProfileUpdated compares the new text with the last one and
 * raises Changed when they differ. A flag in the preferences, set by TakeFullNews and deleted once
 * the amount is below the maximum, lets the news of a full bank come once per filling.
 */
#include "economy/rules/PiggyBankController.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/Session.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

namespace {

constexpr const char* FullToldKey = "PiggyBankFullTold";

}  // namespace

PiggyBankController::PiggyBankController() : profile_(GameRegister::Get<PlayerProfile>()) {}

void PiggyBankController::Init() {
    GameRegister::Get<Session>().ProfileUpdated.AddOnce(this, &PiggyBankController::OnProfileUpdated);
}

void PiggyBankController::OnProfileUpdated(bool, bool) {
    Preferences& preferences = Preferences::Get();
    // Before the server has told of it, nobody knows whether it is full.
    if (CurrentAmount() < Maximum() && preferences.Has(FullToldKey)) {
        preferences.Delete(FullToldKey);
        preferences.Save();
    }
    const std::string now = IsAvailable() ? GetProgressText() : "";
    // A second update that gives 120/300 again raises nothing; one that gives 150/300 does.
    if (std::exchange(told_, now) != now) Changed.Raise();
}

bool PiggyBankController::IsAvailable() const {
    // A level of 0 or below in the settings switches the bank off for everyone.
    const int level = GameSettings::PiggyBankUnlockLevel;
    return profile_.piggyBank && level > 0 && profile_.Level() >= level;
}

int PiggyBankController::Minimum() const {
    return profile_.piggyBank ? profile_.piggyBank->minBorder : 0;
}
int PiggyBankController::Maximum() const {
    return profile_.piggyBank ? profile_.piggyBank->maxBorder : 0;
}
int PiggyBankController::CurrentAmount() const {
    // Capped, so 350 with a maximum of 300 reads as 300 and counts as full.
    return profile_.piggyBank ? std::min(profile_.piggyBank->currentAmount, Maximum()) : 0;
}

std::string PiggyBankController::GetProgressText() const {
    return IsFull() ? LocalizedText::Localize("Full") : Format("{0}/{1}", CurrentAmount(), Maximum());
}

Shared<const PaymentResource> PiggyBankController::Product() const {
    if (!profile_.piggyBank) return nullptr;
    const std::string& id = profile_.piggyBank->paymentId;
    const auto payment = GameRegister::Get<ResourceManager>().GetPayment(id);
    if (!payment) LogWarning("Resource with id [" + id + "] not found. ");
    return payment;
}

bool PiggyBankController::TakeFullNews() {
    Preferences& preferences = Preferences::Get();
    if (!IsFull() || preferences.Has(FullToldKey)) return false;
    // Saved right away, so that the next run doesn't tell the same news again.
    preferences.SetInt(FullToldKey, 1);
    preferences.Save();
    return true;
}

}  // namespace hearth
