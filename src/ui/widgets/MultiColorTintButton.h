#pragma once

#include <vector>

#include "engine/ui/Button.h"

namespace hearth {

// A button that tints everything in it, or the pictures that the layout names, and not only its ground.
class MultiColorTintButton : public Button {
    BOOST_DESCRIBE_CLASS(MultiColorTintButton, (Button), (m_UseOnlySelectionGraphics, m_SelectionGraphics), (), ())

public:
    bool m_UseOnlySelectionGraphics = false;
    std::vector<Ref<Graphic>> m_SelectionGraphics;

protected:
    void ShowState(ControlState state, bool atOnce) override;

private:
    std::vector<Ref<Graphic>> tinted_;  // found when they are first needed
};

}  // namespace hearth
