#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "data/model/GridItem.h"
#include "engine/base/Vector.h"

namespace hearth {

// Looks over the shoulder of whoever plays the boards, from Begin to the end of the game: what moves, is used up or
// sold must have lain under the finger, and what is let go over a free cell must lie there then. Else the test fails,
// and says what was taken for what.
class FingerWatch {
public:
    static void Begin();

    FingerWatch();

private:
    struct Thing {
        Shared<GridItem> item;
        std::string_view where;
        int cell = -1;  // of a board

        std::string Place() const;
    };
    using Things = std::map<int, Thing>;  // by uid
    struct Touch {
        int finger, uid;  // -1 for none
        std::string what;
    };

    static Things LookAround();
    static Touch Look(int finger, Vector2 place);
    bool IsTouched(int uid) const;
    void BeforeFingersAct();
    void AfterFingersActed();
    void Compare(const Things& now, bool isByFinger) const;

    Things things_;
    std::vector<Touch> touches_;           // since each finger came down last
    std::set<int> touchedEver_;            // uids: a tap may wait for its turn
    int droppedUid_ = -1, dropCell_ = -1;  // let go in this frame over a free cell
};

}  // namespace hearth
