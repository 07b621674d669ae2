/*
 * Describes one step of a screenplay: which screenplay and act it belongs to, what kind of step it
 * is, and the texts that say with whom and how, which are kept as they came.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"

namespace hearth {

struct ScreenplayActRecord;

// Rows may give a type by its number as well as by its name, so the numbers must stay as they are.
enum class ActType : std::int32_t {
    None = 0,
    Dialog = 101,
    WorldAnimation = 102,
    Delay = 103,
    Sound = 104,
    SoundBegin = 105,
    SoundEnd = 106,
    EarthquakeBegin = 120,
    EarthquakeEnd = 121,
    CharPrepare = 201,
    CharHide = 203,
    CharAction = 210,
    CharActionBegin = 211,
    CharActionEnd = 212,
    CharMove = 213,
    CharLookToward = 214,
    PutItemOn = 250,
    RemoveItemFrom = 251,
    CameraFocus = 300,
    CameraZoom = 301
};
// A type added above has to be listed here too, or its name stays unknown to the description.
BOOST_DESCRIBE_ENUM(ActType, None, Dialog, WorldAnimation, Delay, Sound, SoundBegin, SoundEnd, EarthquakeBegin,
                    EarthquakeEnd, CharPrepare, CharHide, CharAction, CharActionBegin, CharActionEnd, CharMove,
                    CharLookToward, PutItemOn, RemoveItemFrom, CameraFocus, CameraZoom)

// One step of a scene that is played in the home.
struct ScreenplayActResource {
    explicit ScreenplayActResource(const ScreenplayActRecord& row);

    int screenplayId, actNumber;
    ActType actType;
    std::string subjects, actParams, flags;
};

}  // namespace hearth
