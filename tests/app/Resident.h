#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "BoardPlayer.h"
#include "Pupil.h"

namespace hearth {

// Somebody who lives with the game: learns what is taught, plays the boards, restores the home, goes wherever something
// waits, and takes whatever is offered for nothing or for a video. All of it with a finger that taps what can be read
// on the screen.
class Resident {
public:
    // What was new for the player, in its order, over all sessions.
    struct Diary {
        struct Entry {
            int session;
            double minute;  // of play, since the first of all
            std::string what;
        };
        std::vector<Entry> news;
        // How each session ended.
        struct Session {
            double minutes = 0;
            int level = 0, openCells = 0, taps = 0, bubbles = 0, crystalsSpent = 0, energy = 0, stars = 0, crystals = 0;
            int orderWaits = -1;  // the oldest one, for so many sessions
            std::string order;
            bool isNew = false;  // a repair, a level, a cell, a letter never read, an event that begins
        };
        std::vector<Session> sessions;
        std::map<int, int> orders;  // which are open, and since which session
        int session = 0;
        double minutes = 0, sessionBegan = 0;

        // What comes with a log-in. Prizes are those that were still to be taken when an event, or a day, ended.
        int letters = 0, prizesOfEvents = 0, prizesOfDays = 0, prizesOwed = 0;
        std::string openLetter;
        std::set<std::string> lettersRead;
        std::map<int, bool> events;  // by their end: whether the player took part
        // Since the first event, up to `eventUntil`: until then one is running, or none was.
        int secondsWithoutEvent = 0, eventUntil = 0;
        bool hasNews = false;  // in this session, so far

        const Entry* Find(std::string_view what) const;
        std::string WhatCame() const;
        std::string Text() const;
    };

    struct Habits {
        int energyForEvents = 40;  // of each session, while an event has a board
        bool visitsShop = true, spendsStars = false, isHasty = false;
    };

    // A new session.
    Resident(WholeGame& game, Diary& diary, const Habits& habits);

    // Until there is nothing to do but to wait, or so long.
    void PlayFor(double minutes);
    // What was done on the board last, for whoever wonders.
    std::string LastDeeds() const {
        const std::string& deeds = board_.Diary();
        return deeds.substr(deeds.size() - std::min<std::size_t>(deeds.size(), 600));
    }

private:
    void Play();
    bool Learn();
    bool TakeWhatIsOffered();
    bool LookThroughPages();
    bool SpendStars();
    bool ChangeBoard();
    bool RepairHome();
    bool LookAround();
    void LookForNews();
    void LookForLetter();
    void LookForEvents();

    bool TapButtonOf(const Component& sign, const std::string& what, bool isOnce);
    bool VisitOnce(std::string_view name);
    void Note(const std::string& what);
    void LookAtOrders(Diary::Session& session);

    WholeGame& game_;
    Diary& diary_;
    const Habits habits_;
    Pupil pupil_;
    BoardPlayer board_;
    std::set<std::string> visited_, tapped_;  // in this session
    int idle_ = 0, pages_ = 0, tapsBeforeEvent_ = 0;
};

}  // namespace hearth
