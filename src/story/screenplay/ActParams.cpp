/*
 * Turns the parameter text of a screenplay row into typed records for the acts. Where several
 * people take part, ReadGroups splits the text and hands each person's group to a reader given by
 * the parse function; the other functions read flags from the whole row. Faults go to the
 * validation log through Complain, which doesn't interrupt the parsing, so each function decides
 * itself what it returns afterwards.
 */
#include "story/screenplay/ActParams.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/ScreenplayLog.h"

namespace hearth::ActParams {

namespace {

using namespace ActText;

template <class... Values>
void Complain(const ScreenplayActResource& row, std::string_view text, const Values&... values) {
    ScreenplayLog::Validation(row, Format(text, values...));
}

// One record for each of the people, read from their group.
template <class Params, class Read>
std::vector<Params> ReadGroups(const ScreenplayActResource& row, const Characters& characters, char separator,
                               Read read) {
    std::vector<Params> all(characters.size());
    // The reader isn't called here, so each person gets a record with the defaults of its type.
    if (row.actParams.empty()) return all;
    // The groups are views into the row's text, so a reader must copy what it wants to keep.
    const std::vector<std::string_view> groups = Split(row.actParams, separator);
    // Groups carry no names; only their order tells whose they are. With two groups for three
    // people, none could be assigned with certainty.
    if (groups.size() != characters.size()) {
        Complain(row, "The number of character not equals the number of group of params. ActParams = '{0}'",
                 row.actParams);
        return {};
    }
    for (std::size_t i = 0; i < all.size(); ++i) read(all[i], groups[i], EnumName(characters[i]));
    return all;
}

int DefaultQuestId() {
    // If several quests are unlocked by default, the first in the order of Quests() counts.
    for (const auto& [id, quest] : GameRegister::Get<ResourceManager>().Quests())
        if (quest->unlockedByDefault) return id;
    throw ArgumentError("no quest is open from the start");
}

}  // namespace

CameraFocusParams ParseCameraFocus(const ScreenplayActResource& row) {
    CameraFocusParams params;
    if (row.actParams.empty()) {
        Complain(row, "Empty parameter string in actParams.");
        return params;
    }
    // Characters stays unset without names, which the check below tells apart from a list that was
    // given.
    if (const std::string names = GetString(row.actParams, "-characters"); !names.empty())
        params.Characters = ParseCharacters(names);
    // People or a quest are enough, and both may be given. With people alone QuestId stays -1 and
    // nothing is logged.
    if (const auto quest = TryGetInt(row.actParams, "-q"))
        params.QuestId = *quest;
    else if (!params.Characters)
        Complain(row, "The act has an error in the parameters '{0}'", row.actParams);
    return params;
}

std::vector<CharacterActionParams> ParseCharacterActions(const ScreenplayActResource& row,
                                                         const Characters& characters) {
    if (row.actParams.empty()) Complain(row, "actParams is empty");
    // Here a comma parts the people, not a semicolon as in the other group parsers, so an action's
    // name can't contain one.
    return ReadGroups<CharacterActionParams>(
        row, characters, ',', [&](CharacterActionParams& params, std::string_view group, std::string_view who) {
            if (group.empty())
                Complain(row, "The parameters specified for the character {0} are incorrect '{1}'", who, group);
            std::string name(group);
            // The default -1 stands for a missing flag, so a delay of 0 still counts as given and
            // is cut out of the name.
            if (const float delay = GetAbsFloat(group, "-delay", -1); delay >= 0) {
                const Found flag = *Find(group, "-delay");
                // The name is a full copy of the group, so positions found in the group fit it as
                // well. What is left after the cut is the action's name, with the spaces around it
                // trimmed.
                name.erase(flag.begin, flag.end - flag.begin);
                params.Delay = delay;
            }
            params.ActionName = Trim(name);
        });
}

std::vector<CharacterPlacementParams> ParseCharacterPlacements(const ScreenplayActResource& row,
                                                               const Characters& characters) {
    // Looked up once, before the groups are read. It therefore throws without a default quest even
    // if every group names its own.
    const int defaultQuest = DefaultQuestId();
    return ReadGroups<CharacterPlacementParams>(
        row, characters, ';', [&](CharacterPlacementParams& params, std::string_view group, std::string_view who) {
            params.QuestIdForSpawn = defaultQuest;
            // An empty group is allowed here: the person keeps the default quest, has no point,
            // and nothing is logged.
            if (group.empty()) return;
            const auto quest = TryGetInt(group, "-q");
            if (quest) params.QuestIdForSpawn = *quest;
            params.PointName = GetString(group, "-p");
            // This asks whether a quest was given, not which one, so even -q 0 counts as a point.
            // The default quest set above doesn't.
            params.HasPoint = quest || !params.PointName.empty();
            params.Animation = GetString(group, "-a");
            params.Track = HasFlag(group, "-track");
            params.LookToward = GetLook(group, "-look");
            if (!params.HasPoint && params.Animation.empty() && !params.Track && !params.LookToward)
                Complain(row, "The character {0} has an error in the parameters '{1}'", who, group);
        });
}

std::vector<CharacterMoveParams> ParseCharacterMoves(const ScreenplayActResource& row, const Characters& characters) {
    return ReadGroups<CharacterMoveParams>(
        row, characters, ';', [&](CharacterMoveParams& params, std::string_view group, std::string_view who) {
            // The reading goes on after the complaint, so the person still has a record and the
            // others keep their positions.
            if (group.empty())
                Complain(row, "The parameters specified for the character {0} are incorrect '{1}'", who, group);
            params.PointNames = Words(GetString(group, "-points"));
            params.Animation = GetString(group, "-a");
            params.Delay = GetAbsFloat(group, "-delay", 0);
            params.LookBegin = GetLook(group, "-lookBegin");
            params.LookEnd = GetLook(group, "-lookEnd");
            params.Track = HasFlag(group, "-track");
        });
}

std::vector<CharacterLookParams> ParseCharacterLooks(const ScreenplayActResource& row, const Characters& characters) {
    return ReadGroups<CharacterLookParams>(
        row, characters, ';', [&](CharacterLookParams& params, std::string_view group, std::string_view who) {
            params.Look = GetLook(group, "-look");
            params.Characters = ParseCharacters(GetString(group, "-characters"));
            params.PointName = GetString(group, "-p");
            // Zero means no quest here, so -q 0 alone is treated like a group without a target and
            // logged below.
            params.QuestId = TryGetInt(group, "-q").value_or(0);
            if (!params.Look && params.Characters.empty() && params.PointName.empty() && params.QuestId == 0)
                Complain(row, "The character {0} has an error in the parameters '{1}'", who, group);
        });
}

std::optional<ItemPlacementParams> ParseItemPlacement(const ScreenplayActResource& row) {
    if (row.actParams.empty()) {
        Complain(row, "Empty parameter string in actParams.");
        return std::nullopt;
    }
    ItemPlacementParams params{.Delay = GetAbsFloat(row.actParams, "-delay", 0),
                               .Animation = GetString(row.actParams, "-a"),
                               .PointName = GetString(row.actParams, "-p"),
                               .Look = GetLook(row.actParams, "-look"),
                               .ItemName = GetString(row.actParams, "-item")};
    // Items are named by the same enum as people. A name that it doesn't know yields no record at
    // all, so a caller never gets one whose ItemId wasn't set from the row.
    const auto item = ParseEnum<CharacterId>(params.ItemName);
    if (!item) {
        Complain(row, "Name of interactive object was not parsed, name = '{0}'", params.ItemName);
        return std::nullopt;
    }
    params.ItemId = *item;
    return params;
}

}  // namespace hearth::ActParams
