#pragma once

#include <set>

#include "protocol/message/SyncMessages.h"
#include "server/core/Session.h"

namespace hearth::server {

// The game plays on by itself and sends what came of it, perhaps twice, perhaps late, perhaps without having heard the
// server's last answer, and perhaps from two devices. This knows what each of them has heard, by the stamp that every
// profile goes out with and that the game names with all that it sends. docs/server.md tells what is asked of it, and
// why.
class History {
public:
    explicit History(Session& session) : history_(session.account.history), session_(session) {}

    // Gives the profile its next time; every answer that carries it needs one. Some also tell all else that there is.
    void Stamp(bool tellsAll = false);

    // Whether the player's device has what the server knows, but for answers that were lost on the way to it. False
    // when another device has played since, or when all was begun anew.
    bool IsKnown(int stamp) const;
    // Whether the device has lost what it had sent: it couldn't save, or got older files back. A game sends each state
    // again until it has the answer to it.
    bool HasForgotten(const InitialSyncRequest& request) const;
    // Answers whether it is new, and remembers it.
    bool Add(int stamp, const SyncStateStructure& state);
    // The device has named this one with its states, and won't go back behind it.
    void ForgetStampsBefore(int stamp);
    // Whether it came before, with actions.
    bool Has(const SyncStateStructure& state) const;
    // Whether something was told beside a profile, such as orders and photos, that the device may not have heard.
    bool MissesNews(const InitialSyncRequest& request) const;
    // Another device's next state is refused.
    void ForgetOtherDevices();
    // This device has told what time did on a board. Another one that hasn't heard of it counts the same by itself.
    void NoteTime();
    bool MissesTime(int stamp) const;

    // Whether the server has answered after this stamp and the answer never reached the game. It hears of them with the
    // next profile.
    bool HasLostAnswersSince(int stamp);
    // What was paid with a video, and its answer was lost, the game buys once more, not knowing better. Answers whether
    // this is such a purchase, and forgets it.
    bool TakeVideo(const std::string& purchaseKey);
    // The game does not know any more for what it has watched some.
    void ForgetVideos();
    // Puts what they had changed onto the boards that came from a game without them.
    void RepeatLostAnswers(int stamp, const std::set<int>& boards);

    // Stands around what the server does to the profile, and tells what that was.
    class Watch {
    public:
        explicit Watch(Session& session);
        ServerChange Change() const;

    private:
        Session& session_;
        ServerChange before_;
        std::map<int, std::string> items_;  // by their uid
        std::set<int> bubbles_;
    };
    // The next answer brings this change, and may be lost. It gets a stamp.
    void Note(ServerChange change, bool tellsAll = false);

private:
    SyncHistory& history_;
    Session& session_;
};

}  // namespace hearth::server
