#pragma once

#include <memory>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "story/tutorial/rules/GeneratorTapRules.h"
#include "story/tutorial/rules/TutorialRunner.h"

namespace hearth {

// Teaches on one board, step by step, as its script says. It is switched off until somebody starts it, and again when
// nothing is left to teach: Windows::IsOpen<Tutorial>() tells whether it runs.
class BaseTutorial : public Component {
    BOOST_DESCRIBE_CLASS(BaseTutorial, (Component), (), (), ())

public:
    // What the player may do meanwhile.
    bool ContainsItemInIgnoreList(int uid, int itemId) const;
    bool CanClickMarker(int questId) const;
    GeneratorTapRules ItemBlocker;

protected:
    void OnBuilt() override;

    std::unique_ptr<TutorialRunner> stageController_;

private:
    const StageCondition& Condition() const;
};

}  // namespace hearth
