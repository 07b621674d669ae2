/*
 * Compares the box of the HUD's parent with the previous tick's; a remembered size of zero reports
 * no change.
 */
#include "story/tutorial/screen/observers/TutorialScreenRect.h"

#include "engine/scene/SceneObject.h"
#include "ui/hud/Hud.h"

namespace hearth {

void TutorialScreenRect::Tick() {
    const Box now = Hud::Get().Object().Parent()->Rect().LocalBox();
    Changed = last_.size != Vector2() && (now.min != last_.min || now.size != last_.size);
    last_ = now;
}

}  // namespace hearth
