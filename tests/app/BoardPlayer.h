#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "board/rules/BoardController.h"
#include "tests/app/WholeGame.h"

namespace hearth {

class InfoPanel;
class MainMenu;
class TaskService;
struct QuestTaskStructure;

// Somebody who plays the board: looks at it, decides, and then only taps and drags, where the things are on the screen.
// What isn't there to be touched, or doesn't answer, this player can't do.
class BoardPlayer {
public:
    explicit BoardPlayer(WholeGame& game);

    // What the game has told of the play so far.
    struct Counts {
        int merges = 0, generatorTaps = 0, orders = 0, levels = 0, boosters = 0, crafts = 0, salesUndone = 0,
            bubbles = 0, putAside = 0, takenBack = 0;
    };
    const Counts& Done() const { return done_; }

    // Does what is most sensible now, and watches for a moment what comes of it. False when there was nothing to do.
    bool Play();
    // Taps a generator that gives nothing now.
    void TapWithoutEnergy();
    // All that was done, for whoever wonders.
    const std::string& Diary() const { return diary_; }

private:
    using Item = Shared<GridItem>;

    // Each does its thing if it can be done now, and answers whether it did.
    bool AnswerWindow();
    bool RaiseLevel();
    bool HandInOrder();
    bool OpenBubble();
    bool UseBooster();
    bool UseBench();
    bool OpenBox();
    bool SellAndThinkAgain();
    bool TakeFromInventory();
    bool PutAside();
    bool Merge();
    bool TakePrize();
    bool TakeFromInbox();
    bool MoveHive();
    bool TapGenerator();
    bool MakeRoom();

    void DragTo(int from, int to);
    void Use(int cell);  // a tap selects, the next one uses
    void Note(std::string_view what, const Item& item = nullptr);

    Item At(int cell) const;         // only what can be taken into the hand
    std::vector<int> Cells() const;  // where such things lie
    int Find(const std::function<bool(const GridItem&)>& test) const;
    std::map<int, int> Wishes() const;
    int CountOf(int itemId) const;
    int Spare(const GridItem& item) const;  // so many of its kind that nobody asks for
    bool IsOnTheWay(const ItemResource& kind) const;
    bool HasAllFor(const QuestTaskStructure& task) const;
    bool GivesWhatIsMissing(const GridItem& generator) const;
    int FreeCells() const;
    Vector2 PlaceOf(int cell) const;

    WholeGame& game_;
    BoardController& board_;
    PlayerProfile& player_;
    TaskService& tasks_;
    MainMenu& menu_;
    MergeMenu& window_;
    InfoPanel& info_;
    Counts done_;
    std::map<int, int> wishes_;  // by the item's id
    int plays_ = 0;
    std::string diary_;
};

}  // namespace hearth
