#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/record/Record.h"

namespace hearth {

// Those who live in the home. Their names are also what configurations and dialogues call them.
enum class CharacterId : std::int32_t {
    Katy,
    Grandpa,
    Emmy,
    Rose,
    Maily,
    Tommy,
    Robot,
    Corgi,
    Spiders,
    Parrot,
    Rita,
    Hedgehog,
    Hive,
    Karoline
};
BOOST_DESCRIBE_ENUM(CharacterId, Katy, Grandpa, Emmy, Rose, Maily, Tommy, Robot, Corgi, Spiders, Parrot, Rita, Hedgehog,
                    Hive, Karoline)

// The quests whose places a character visits, and those where it may not walk.
struct CharacterWalkingRange {
    CharacterWalkingRange(CharacterId character, std::string_view range, std::string_view rangesDeniedWalking)
        : Character(character), Range(ParseIds(range)), RangesDeniedWalking(ParseIds(rangesDeniedWalking)) {}

    // "3, 5". What is no number is left out, with a warning.
    static std::vector<int> ParseIds(std::string_view text);

    CharacterId Character;
    std::vector<int> Range, RangesDeniedWalking;
};

}  // namespace hearth
