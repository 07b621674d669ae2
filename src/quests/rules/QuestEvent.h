#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

namespace hearth {

// What happens to a quest while the player deals with it, as the home, its people and the tutorial hear it from
// QuestManager.
enum class QuestEvent : std::int32_t {
    Focused,        // the view came to its marker, or the player asked for a quest that can't be completed yet
    ClickedMarker,  // the player asked for one that can
    CloseQuestBox,
    ClickedComplete,
    FinishDialogStarted,  // this and the appear dialogue's come with the dialogue
    FinishDialogClosed,
    AppearDialogStarted,
    AppearDialogClosed,
    SceneModified,                  // the home has its new look
    QuestCompletedAndQuestBoxHide,  // the server agreed, and its window closes
    NarrativeSequenceStarted,       // a scene is played; until the end the screen belongs to it
    NarrativeSequenceFinished
};
BOOST_DESCRIBE_ENUM(QuestEvent, Focused, ClickedMarker, CloseQuestBox, ClickedComplete, FinishDialogStarted,
                    FinishDialogClosed, AppearDialogStarted, AppearDialogClosed, SceneModified,
                    QuestCompletedAndQuestBoxHide, NarrativeSequenceStarted, NarrativeSequenceFinished)

}  // namespace hearth
