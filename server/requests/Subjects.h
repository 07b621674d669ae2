#pragma once

namespace hearth::server {

class Requests;

// Each is in the file of its name and brings the handlers of its requests.
void AddAccounts(Requests& requests);
void AddSync(Requests& requests);
void AddStatistics(Requests& requests);
void AddCatalog(Requests& requests);
void AddPurchases(Requests& requests);
void AddOrders(Requests& requests);
void AddQuests(Requests& requests);
void AddCollections(Requests& requests);
void AddEvents(Requests& requests);
void AddBoxes(Requests& requests);
void AddMarathon(Requests& requests);

inline constexpr void (*Subjects[])(Requests&) = {AddAccounts,  AddSync,   AddStatistics, AddCatalog,
                                                  AddPurchases, AddOrders, AddQuests,     AddCollections,
                                                  AddEvents,    AddBoxes,  AddMarathon};

}  // namespace hearth::server
