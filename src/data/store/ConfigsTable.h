#pragma once

#include <vector>

#include "data/store/StoredTable.h"
#include "engine/record/Maybe.h"
#include "protocol/message/ConfigsPush.h"

namespace hearth {

struct ConfigsTableHeader {};
BOOST_DESCRIBE_STRUCT(ConfigsTableHeader, (), ())

// The part of the last configuration with which the game can begin before the server has answered: its version, items,
// quests, payments, levels, inventory slots and parameters.
class ConfigsTable : public StoredTableOf<ConfigsTableHeader, ConfigsPush> {
public:
    ConfigsTable();

    Maybe<ConfigsPush> GetConfig() const;
    void Store(const ConfigsPush& config);
    void Wipe();
};

}  // namespace hearth
