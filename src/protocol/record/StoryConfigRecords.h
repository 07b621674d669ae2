/*
 * Holds the rows for dialogues, screenplay acts, persons, walking ranges and diary entries as
 * plain data, each followed by the description that record code reads.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"

// The configuration of dialogues, scenes and the people in them.
namespace hearth {

// Declared without its values, which the fixed underlying type allows, so this header needn't
// include the full definition. Both declarations must name the same type.
enum class DiaryEvent : std::int32_t;

struct DialogConfigRecord {
    int id = 0, nextId = 0;
    std::string person1, person2, emotion, emotion2;
    int orator = 0;
    std::string questItem;
};
// Fields missing from this list stay unknown to code that goes by the description.
BOOST_DESCRIBE_STRUCT(DialogConfigRecord, (), (id, nextId, person1, person2, emotion, emotion2, orator, questItem))

struct ScreenplayActRecord {
    int screenplayId = 0, actNumber = 0;
    std::string actType, subjects, actParams, flags;
};
BOOST_DESCRIBE_STRUCT(ScreenplayActRecord, (), (screenplayId, actNumber, actType, subjects, actParams, flags))

struct PersonConfigRecord {
    std::string id, actionsAvailable, availableLoopingActions, movingActions;
};
BOOST_DESCRIBE_STRUCT(PersonConfigRecord, (), (id, actionsAvailable, availableLoopingActions, movingActions))

// Where a character walks.
struct CharacterRangeRecord {
    std::string character, range, rangesDeniedWalking;
};
BOOST_DESCRIBE_STRUCT(CharacterRangeRecord, (), (character, range, rangesDeniedWalking))

struct DiaryConfigRecord {
    // Starts as the value numbered 0, whatever its name.
    DiaryEvent diaryEvent{};
    int targetId = 0;
    std::string awardStr;
    int weight = 0;
};
BOOST_DESCRIBE_STRUCT(DiaryConfigRecord, (), (diaryEvent, targetId, awardStr, weight))

}  // namespace hearth
