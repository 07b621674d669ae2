#pragma once

#include <map>
#include <string>

#include "PlayerPlan.h"
#include "ShippedGame.h"

namespace hearth {

// Plays the tables of content/server as a person might who doesn't think far ahead: hands in whatever is ready, merges
// whatever matches, taps the generator that is needed most, and comes back when the energy is used up.
class GreedyPlayer {
public:
    // With `restores` it also spends the stars on the home's quests.
    GreedyPlayer(ShippedGame& play, bool restores);

    // What one level took, until the next one.
    struct Level {
        int orders = 0, quests = 0, taps = 0, merges = 0, energy = 0;
        double minutes = 0, waited = 0;  // of play, and without energy
        // Minutes of play for which its orders were open, all together, and the worst of them.
        double openTime = 0, longest = 0;
        std::string longestOrder;
    };
    // False when nothing more could be done: the tables have a dead end.
    bool PlayTo(int level);
    std::map<int, Level> Levels;
    // Minutes of play until it happened first; less than 0 when it never did.
    double FirstOrder = -1, FirstEnergyShortage = -1;
    std::map<std::string, double> FirstSeen;  // minutes of play by family, on the board
    std::string Why;                          // of the last dead end

private:
    using Item = PlayerPlan::Item;

    bool Act();
    bool LevelUp();
    bool HandIn();
    bool Restore();
    bool TakeCurrency();
    bool Merge();
    bool Bake();
    bool UseBooster();
    bool OpenBox();
    bool TakeFromInbox();
    bool Tap();
    bool MakeRoom();
    bool MoveHive();
    void Wait();

    // So long it takes a person, with what has to be seen before the next thing can be done.
    void Spend(double seconds);
    void PassTime(double seconds, double step);
    Level& Now() { return Levels[play_.profile.Level()]; }
    Item At(int cell) const { return plan_.At(cell); }
    std::string Text(const QuestTaskStructure& order) const;
    std::string Describe() const;

    ShippedGame& play_;
    const bool restores_;
    PlayerPlan plan_;
    std::map<int, double> openSince_;  // by order
    double played_ = 0;                // seconds
    double waitedSinceOrder_ = 0;      // minutes
};

}  // namespace hearth
