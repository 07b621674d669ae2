#pragma once

#include "story/tutorial/screen/BaseTutorial.h"

namespace hearth {

// The lessons of the main board and the home, from the first merge on.
class Tutorial final : public BaseTutorial {
    BOOST_DESCRIBE_CLASS(Tutorial, (BaseTutorial), (), (), ())

public:
    // After the log-in, with the stages that the server has noted. Nothing happens when the server's settings have no
    // tutorial.
    void Activate(std::vector<TutorialStageStructure> serverRecords);

    // The player didn't want to be shown where energy comes from: the window that gives it then offers the free one
    // beside the others.
    bool StageForEnergyIsSkipped() const;
};

}  // namespace hearth
