/*
 * Registers the strip as a component; Init only calls NotYet, while rebuilding and scrolling do
 * nothing.
 */
#include "board/tasks/TasksPanel.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TasksPanel);

void TasksPanel::Init() {
    NotYet("the orders under the board");
}
void TasksPanel::Rebuild() {}
void TasksPanel::RebuildSlow() {}
void TasksPanel::ScrollTo(float, double) {}

}  // namespace hearth
