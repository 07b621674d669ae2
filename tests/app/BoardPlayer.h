#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/rules/BoardController.h"
#include "tests/app/WholeGame.h"
#include "tests/board/PlayerPlan.h"

namespace hearth {

class Hud;
class InfoPanel;
class InventoryMiniCell;
class TaskService;
struct QuestTaskStructure;

// Somebody who plays the board: looks at it, decides, and then only taps and drags, where the things are on the screen.
// What isn't there to be touched, or doesn't answer, this player can't do.
class BoardPlayer {
public:
    explicit BoardPlayer(WholeGame& game, bool isHasty = false);

    // What the game has told of the play so far.
    struct Counts {
        int merges = 0, generatorTaps = 0, orders = 0, levels = 0, boosters = 0, crafts = 0, salesUndone = 0,
            bubbles = 0, crystalsSpent = 0, putAside = 0, takenBack = 0, pulledOut = 0;
    };
    const Counts& Done() const { return done_; }

    // Does what is most sensible now, and watches for a moment what comes of it. False when there was nothing to do.
    bool Play();
    // Fills the bag and takes things out of it, hands in orders meanwhile, and waits for nothing that still flies.
    void Juggle();
    // To its end. False when none is shown.
    bool WatchVideo();
    // Taps a generator that gives nothing now.
    void TapWithoutEnergy();
    // All that was done, for whoever wonders.
    const std::string& Diary() const { return diary_; }

private:
    using Item = PlayerPlan::Item;

    // Each does its thing if it can be done now, and answers whether it did.
    bool AnswerWindow();
    bool RaiseLevel();
    bool HandInOrder(bool isInHaste = false);
    bool OpenBubble();
    bool UseBooster();
    bool UseBench();
    bool OpenBox();
    bool SellAndThinkAgain();
    bool TakeFromInventory();
    bool PullOutAnything();
    bool PutAside();
    bool PutWantedAside();
    bool Merge();
    bool TakePrize();
    bool TakeFromInbox(bool isInHaste = false);
    bool MoveHive();
    bool TapGenerator();
    bool MakeRoom();

    void DragTo(int from, int to);
    void Store(int cell);
    void PullOut(const InventoryMiniCell& cell, int to);
    void Use(int cell);  // a tap selects, the next one uses
    void Note(std::string_view what, const Item& item = nullptr);

    Item At(int cell) const { return plan_.At(cell); }
    int Find(const std::function<bool(const GridItem&)>& test) const;
    bool HasAllFor(const QuestTaskStructure& task) const;
    Vector2 PlaceOf(int cell) const;

    WholeGame& game_;
    PlayerPlan plan_;
    BoardController& board_;
    PlayerProfile& player_;
    TaskService& tasks_;
    Hud& hud_;
    MergeMenu& window_;
    InfoPanel& info_;
    Counts done_;
    int plays_ = 0;
    std::string diary_;
};

}  // namespace hearth
