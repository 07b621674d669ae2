/*
 * Works out which screenplay and dialogues belong to a quest, and follows a dialogue from line to
 * line to find its speakers. Explicit ids in the quest go before those derived from its own id.
 */
#include "story/dialog/rules/QuestStory.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"

namespace hearth {

int QuestStory::GetCompleteScreenplayId(const QuestResource& quest) {
    return quest.completeScreenplayId > 0 ? quest.completeScreenplayId : quest.id * 10;
}

// Quest 7 without a forced dialogue gets dialogue 700, and likewise screenplay 70 above. For the
// appearing dialogue there is no such fallback.
QuestStory::Line QuestStory::GetCompleteDialog(const QuestResource& quest) {
    return GameRegister::Get<ResourceManager>().GetDialog(quest.forceDialogId > 0 ? quest.forceDialogId
                                                                                  : quest.id * 100);
}

QuestStory::Line QuestStory::GetAppearDialog(const QuestResource& quest) {
    if (quest.appearDialogId <= 0) return nullptr;
    return GameRegister::Get<ResourceManager>().GetDialog(quest.appearDialogId);
}

// The line with the id `last` is included: 700, 701, 702 with last 701 gives two lines. If it
// never comes, the chain runs to its end or to the limit.
std::vector<QuestStory::Line> QuestStory::DialogChain(const Line& first, int last) {
    constexpr std::size_t mostLines = 50;  // lines may lead back to each other
    std::vector<Line> lines;
    for (Line line = first; line && lines.size() < mostLines;
         line = line->nextId > 0 ? GameRegister::Get<ResourceManager>().GetDialog(line->nextId) : nullptr) {
        lines.push_back(line);
        if (line->id == last) break;
    }
    return lines;
}

std::vector<CharacterId> QuestStory::CharactersOfDialogs(const Line& first, int last) {
    std::vector<CharacterId> characters;
    for (const Line& line : DialogChain(first, last))
        for (const std::string& person : {line->person1, line->person2})
            if (const auto id = ParseEnum<CharacterId>(person); id && std::ranges::count(characters, *id) == 0)
                characters.push_back(*id);
    return characters;
}

}  // namespace hearth
