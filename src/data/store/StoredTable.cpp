/*
 * Links a table to the store: changed tables queue up in its list, each once, and a failed read
 * queues the table too.
 */
#include "data/store/StoredTable.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/store/LocalStore.h"

namespace hearth {

StoredTable::StoredTable(std::string name) : name_(std::move(name)), store_(GameRegister::Get<LocalStore>()) {}

StoredTable::~StoredTable() {
    // The list holds bare pointers, and this one would dangle.
    std::erase(store_.changed_, this);
}

void StoredTable::Save() {
    if (std::ranges::find(store_.changed_, this) == store_.changed_.end()) store_.changed_.push_back(this);
}

void StoredTable::Load(FunctionRef<void(std::string_view text)> read) {
    if (const auto text = store_.Read(name_)) {
        try {
            return read(*text);
        } catch (const std::exception& error) {
            store_.LayAside(name_, error);
        }
    }
    // Reached only when there was no text or it couldn't be used.
    Save();
}

}  // namespace hearth
