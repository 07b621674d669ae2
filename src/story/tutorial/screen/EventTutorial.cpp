/*
 * Starts an event board's lessons without a skip callback or server records, and ignores the main
 * board's id.
 */
#include "story/tutorial/screen/EventTutorial.h"

#include "engine/content/ComponentType.h"
#include "story/tutorial/screen/view/TutorialView.h"

namespace hearth {

HEARTHFOLD_COMPONENT(EventTutorial);

void EventTutorial::Activate(int eventId) {
    if (eventId != 0) Start(eventId, nullptr, {});  // 0 is the main board
}

}  // namespace hearth
