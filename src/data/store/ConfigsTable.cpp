/*
 * Keeps at most one configuration, as the only element of the body: none before the first Store or
 * after Wipe.
 */
#include "data/store/ConfigsTable.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(ConfigsTableHeader)
IMPLEMENT_RECORD(ConfigsTable::Data)

ConfigsTable::ConfigsTable() : StoredTableOf("configs.db") {
    // More than one can't come from Store, so none of them is believed.
    if (data_.body.size() > 1) Wipe();
}

Maybe<ConfigsPush> ConfigsTable::GetConfig() const {
    if (data_.body.empty()) return {};
    return data_.body.front();
}

void ConfigsTable::Store(const ConfigsPush& config) {
    // Makes the element the first time and keeps it later; members of the push that aren't
    // assigned below are not taken over.
    data_.body.resize(1);
    ConfigsPush& stored = data_.body.front();
    stored.configVersion = config.configVersion;
    stored.items = config.items;
    stored.quests = config.quests;
    stored.payments = config.payments;
    stored.levels = config.levels;
    stored.inventorySlotsPrice = config.inventorySlotsPrice;
    stored.parameters = config.parameters;
    Save();
}

void ConfigsTable::Wipe() {
    data_ = {};
    Save();
}

}  // namespace hearth
