#pragma once

#include "events/screen/pass/BattlePassWindow.h"

namespace hearth {

// A plainer window of the same pass: no chest, nothing plays, and only the rows in view are drawn. Nothing in the game
// leads to it; a layout may bring it back.
class BattlePassPopupOld : public BattlePassWindow {
    BOOST_DESCRIBE_CLASS(BattlePassPopupOld, (BattlePassWindow), (Init, Show, background), (), ())

public:
    Ref<Image> background;  // once it has come in

    // From now on rows vanish when they are scrolled out of view.
    void Init();
    void Show() override;
    void Hide() override;

protected:
    void RefreshHeader() override;

private:
    void OnShown();
    void OnScrolled(Vector2) { UpdateVisibleCells(false); }
    void UpdateVisibleCells(bool isForced);

    float checkedAt_ = 0;  // the list's place then
};

}  // namespace hearth
