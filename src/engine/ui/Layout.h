#pragma once

#include <vector>

namespace hearth {

class LayoutController;
class SceneObject;

// Runs the two rounds of layout over groups that lie directly in each other. See LayoutController.
class Layout {
public:
    struct Entry {
        LayoutController* controller;
        SceneObject* outermost;  // of the groups that lie directly around it
    };
    // After the tree has changed.
    static void Gather(const std::vector<Entry>& entries);
    // Arranges what has changed since the last time; entries come parents first.
    static void Update(const std::vector<Entry>& entries);
    // This object with the groups and fitters that lie directly in its group.
    static void Arrange(SceneObject& outermost);

    static bool HasGroup(const SceneObject& object);
    // The outermost of the groups that lie directly around this object; itself when there is none.
    static SceneObject& OutermostOf(SceneObject& object);
};

}  // namespace hearth
