#include "server/core/Awards.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace hearth::server {

namespace {

int Clamped(std::int64_t value) {
    return static_cast<int>(std::clamp<std::int64_t>(value, 0, INT32_MAX));
}

int* BalanceOf(ProfileStructure& profile, AssetKind kind) {
    switch (kind) {
        case AssetKind::CREDITS:
            return &profile.credits;
        case AssetKind::STARS:
            return &profile.stars;
        case AssetKind::ENERGY:
            return &profile.energy;
        case AssetKind::EXPERIENCE:
            return &profile.exp;
        case AssetKind::ADS_VIEWS:
            return &profile.adsViews;
        default:
            return nullptr;
    }
}

}  // namespace

std::vector<GenericAwardStructure> Give(Session& session, const std::vector<GenericAwardStructure>& awards,
                                        int boardId) {
    ProfileStructure& profile = session.Profile();
    GameBoardStructure* const board = FindBoard(profile, boardId);
    std::vector<GenericAwardStructure> given;
    for (GenericAwardStructure award : awards) {
        award.boardId = board ? boardId : 0;
        if (award.assetKind == AssetKind::ITEM) {
            const int count = std::max(award.count, 1);
            award.count = 1;
            for (int i = 0; i < count; ++i) {
                const Shared<GridItemStructure> item = NewItem(profile, award.itemId);
                (board ? board->inbox : profile.inbox).push_back(item);
                award.itemUid = item->uid;
                given.push_back(award);
            }
            continue;
        }
        if (int* const balance = BalanceOf(profile, award.assetKind))
            *balance = Clamped(std::int64_t{*balance} + award.count);
        else if (award.assetKind == AssetKind::GameBoardEvent_BpExperience && board)
            board->bpExperience = Clamped(std::int64_t{board->bpExperience} + award.count);
        given.push_back(award);
    }
    return given;
}

void Pay(Session& session, AssetKind kind, int amount) {
    int* const balance = BalanceOf(session.Profile(), kind);
    if (!balance) return;
    if (*balance < amount) {
        switch (kind) {
            case AssetKind::STARS:
                throw Refusal(ServerResultCode::NOT_ENOUGH_STARS);
            case AssetKind::CREDITS:
                throw Refusal(ServerResultCode::NOT_ENOUGH_CREDITS);
            case AssetKind::ENERGY:
                throw Refusal(ServerResultCode::NOT_ENOUGH_ENERGY);
            case AssetKind::EXPERIENCE:
                throw Refusal(ServerResultCode::NOT_ENOUGH_EXPERIENCE);
            default:
                throw Refusal(ServerResultCode::ADVERTISING_VALIDATION_ERROR);
        }
    }
    *balance -= amount;
}

std::size_t DrawWeighted(Random& random, const std::vector<std::pair<int, float>>& choice) {
    double left = 0;
    for (const auto& [id, chance] : choice) left += chance;
    left *= random.Unit();
    std::size_t drawn = 0;
    while (drawn + 1 < choice.size() && left >= choice[drawn].second) left -= choice[drawn++].second;
    return drawn;
}

Shared<GridItemStructure> NewItem(ProfileStructure& profile, int itemId) {
    auto item = MakeShared<GridItemStructure>();
    item->uid = ++profile.gridItemUidSeq;
    item->itemId = itemId;
    return item;
}

GameBoardStructure* FindBoard(ProfileStructure& profile, int boardId) {
    const auto board = std::ranges::find(profile.gameBoards, boardId, &GameBoardStructure::boardId);
    return board == profile.gameBoards.end() ? nullptr : &*board;
}

GridItems BuildBoard(Session& session, const std::vector<std::vector<std::string>>& rows) {
    GridItems cells;
    for (const std::vector<std::string>& row : rows) {
        for (std::string text : row) {
            const auto takeOut = [&](std::string_view symbol) {
                const std::size_t at = text.find(symbol);
                if (at != std::string::npos) text.erase(at, symbol.size());
                return at != std::string::npos;
            };
            const bool isLocked = takeOut("🕸"), isHidden = takeOut("📦");
            const std::string_view key = Trim(text);
            if (key.empty()) {
                cells.push_back(nullptr);
                continue;
            }
            const ItemConfigRecord* item = session.content.Item(key);
            if (!item) throw FormatError("there is no item \"" + std::string(key) + "\" for the board");
            cells.push_back(NewItem(session.Profile(), item->id));
            cells.back()->flags = static_cast<std::int8_t>((isLocked ? GridItemStructure::Locked : 0) |
                                                           (isHidden ? GridItemStructure::Hidden : 0));
        }
    }
    cells.resize(63);
    return cells;
}

}  // namespace hearth::server
