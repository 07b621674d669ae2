#pragma once

#include <boost/describe/enum.hpp>
#include <string>

namespace hearth {

// How somebody feels who talks. Portraits and voices are called like the person and this: "KatyHappy".
enum class DialogEmotion {
    Normal,
    Angry,
    Happy,
    Sad,
    Surprised,
    DirtyNormal,  // the same, fresh from the chimney
    DirtyAngry,
    DirtyHappy,
    DirtySad,
    DirtySurprised
};
BOOST_DESCRIBE_ENUM(DialogEmotion, Normal, Angry, Happy, Sad, Surprised, DirtyNormal, DirtyAngry, DirtyHappy, DirtySad,
                    DirtySurprised)

// The voice from one side of a dialogue. It falls silent when the next line comes, and doesn't repeat itself as long as
// the same person feels the same.
class DialogVoicePlayer {
public:
    void Set(DialogEmotion emotion, const std::string& personId);
    void Play();  // what was set, once
    void Stop();

private:
    struct Voice {
        std::string group, variation;
        bool operator==(const Voice&) const = default;
    };

    Voice next_, playing_;
};

}  // namespace hearth
