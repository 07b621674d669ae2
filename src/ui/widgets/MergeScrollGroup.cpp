/*
 * Passes each scroll of its object's ScrollView on to backScrolls, from the first activation on.
 */
#include "ui/widgets/MergeScrollGroup.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MergeScrollGroup);

void MergeScrollGroup::OnFirstActive() {
    Object().Get<ScrollView>()->Scrolled.Add(this, &MergeScrollGroup::OnScrolled);
}

}  // namespace hearth
