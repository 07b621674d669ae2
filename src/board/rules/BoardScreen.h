#pragma once

#include <string_view>

#include "core/GameRegister.h"
#include "data/model/GridItem.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "notices/LoadingOverlay.h"

namespace hearth {

// What the rules of the board need of its screen, and hear from it. The board's window takes this part by putting
// itself into the service register. In a game without a screen it is nobody's: then the board is always open, and what
// it would show is not shown.
class BoardScreen {
public:
    virtual ~BoardScreen() = default;

    // The board is open, and nothing has stopped it: only then generators drop by themselves and bubbles burst.
    bool IsActive() const { return IsOpen() && !IsAwaitingServer(); }
    // Its answer will take back whatever is done until then.
    static bool IsAwaitingServer() { return GameRegister::Get<LoadingOverlay>().IsHeld(); }
    virtual bool IsOpen() const { return isOpen_; }
    // The rules stop it while a video runs. Told to go on, it stays stopped if it was closed meanwhile.
    virtual void SetActive(bool isActive) { isOpen_ = isActive; }
    // The bank or the level-up box lies over it.
    virtual bool IsCovered() const { return false; }
    // The cell whose sale can still be taken back; else -1.
    virtual int PendingSaleCell() const { return -1; }
    virtual int PendingSalePrice() const { return 0; }  // 0 without one
    // The item under the finger; -1 when there is none.
    virtual int DraggedItemUid() const { return -1; }

    // Says why something can't be done, over the cell. `key` is that of the text.
    virtual void ShowWarning(std::string_view key, int cell) {}
    // The inventory is full.
    virtual void ShowNoSpace() {}
    // The item under the finger is gone from the board: its picture is no longer needed.
    virtual void ReturnDraggingItem() {}
    // The player tapped a box from which to choose. The choice comes back to BoardController::OpenChoiceBox.
    virtual void ShowChoiceBox(const Shared<GridItem>& box) {}

    // Of a cell's slot, in the world.
    virtual Vector3 SlotPosition(int cell) const { return {}; }
    virtual Vector2 SlotSize() const { return {}; }

    Event<> OnShown;         // the board has opened
    Event<> OnItemUndoSell;  // a sold item is back
    Event<int> DragEnded;    // with the item's uid, -1 when there was none

private:
    bool isOpen_ = true;
};

}  // namespace hearth
