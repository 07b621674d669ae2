#pragma once

#include "ui/widgets/DailyTooltip.h"

namespace hearth {

class Button;

// Tells what can be in a chest that a quest gives. Its button opens it and closes it again.
class QuestRewardTooltip : public DailyTooltip {
    BOOST_DESCRIBE_CLASS(QuestRewardTooltip, (DailyTooltip), (Toggle, button), (), ())

public:
    Ref<Button> button;

    void Init(std::vector<GenericAwardStructure> rewards) { rewards_ = std::move(rewards); }
    void Toggle();
    void AddRewardCell(const GenericAwardStructure& reward) override;
    void OnHideClick() override;
    // One that gives way to another is not heard.
    void BeforeHide() override { isSilent_ = true; }
    void AfterHide() override { isSilent_ = false; }

private:
    std::vector<GenericAwardStructure> rewards_;
    bool isSilent_ = false;
};

}  // namespace hearth
