#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

namespace hearth {

// Which board a question is about.
enum class BoardScope : std::int32_t { Main, Event, Any };
BOOST_DESCRIBE_ENUM(BoardScope, Main, Event, Any)

// What the player sees at this moment, for those who must not get in the way: the camera of the home moves only while
// no window covers it, and a lesson goes on only on the right screen. Asking changes nothing. A screen that doesn't
// exist is closed.
class ScreenStateQuery {
public:
    // A window, a question, or waiting.
    bool IsAnyPopupOpen() const;
    bool IsHomeFree() const;
    bool IsBoardFree(BoardScope scope) const;
    // Either of them; the scope counts while the board is seen.
    bool IsScreenFree(BoardScope scope) const;
    // The diary may lie under it.
    bool IsOnlyEnergyPurchaseOpen() const;
    bool IsOnlyQuestBoxOpen() const;
    // A question or waiting.
    bool IsBlockingOverlayShown() const;
    bool IsItemFamilyBoxOpen() const;
    bool IsBoardScope(BoardScope scope) const;
};

}  // namespace hearth
