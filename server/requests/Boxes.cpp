/*
 * Answers a request to open a choice box by drawing a few candidates from the box's weighted table
 * and storing them on the box item itself. The list stays in the item's factory parameters, which
 * is where a repeated request finds it. A request to change the skin is refused. AddBoxes ties
 * both handlers to their request types.
 */
#include <algorithm>

#include "protocol/message/ProgressMessages.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/requests/Requests.h"

namespace hearth::server {

namespace {

constexpr int Candidates = 5;

Shared<GridItemStructure> FindOnAnyBoard(ProfileStructure& profile, int uid) {
    for (const Board& board : AllBoards(profile))
        for (const Shared<GridItemStructure>& item : board.mergeGrid)
            if (item && item->uid == uid) return item;
    return nullptr;
}

// Asked again, the box still offers the same.
void OpenChoiceBox(Session& session, const ChoiceBoxRequest& request, ChoiceBoxResponse&) {
    const Shared<GridItemStructure> box = FindOnAnyBoard(session.Profile(), request.uid);
    const ItemConfigRecord* const config = box ? session.content.Item(box->itemId) : nullptr;
    // An unknown uid leaves config null, so it ends in the same refusal as an item of another
    // class, before anything is changed.
    if (!config || config->Class() != ItemClass::ChoiceBox)
        throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "there is no choice box with this uid");
    if (!box->factoryParams)
        box->factoryParams = MakeShared(FactoryParamsStructure{.storedItems = config->dropsPerRecharge});
    if (!box->factoryParams->items.empty()) return;
    std::vector<std::pair<int, float>> choice = session.content.WeightedItems(config->generatedItemsStr);
    // A drawn row leaves the table and can't be drawn again. A table of three rows gives three
    // candidates and ends the loop early.
    while (std::ssize(box->factoryParams->items) < Candidates && !choice.empty()) {
        const std::size_t drawn = DrawWeighted(session.random, choice);
        box->factoryParams->items.push_back(choice[drawn].first);
        choice.erase(choice.begin() + static_cast<std::ptrdiff_t>(drawn));
    }
}

void ChangeSkin(Session&, const SkinRequest&, SkinResponse&) {
    throw Refusal(ServerResultCode::NOT_IMPLEMENTED, "there is only one skin");
}

}  // namespace

void AddBoxes(Requests& requests) {
    requests.On<ChoiceBoxRequest, ChoiceBoxResponse>(OpenChoiceBox);
    requests.On<SkinRequest, SkinResponse>(ChangeSkin);
}

}  // namespace hearth::server
