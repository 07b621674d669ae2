#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class MusicStream;

// Plays one piece of a playlist over and over, until it is told another one; a piece that comes back goes on where it
// was. It is heard while it is active; switched off it keeps silent, and every call still counts: switched on again, it
// goes on with what it should play by then. Off and on again within one frame is not heard at all.
//
// A playlist is a folder of content/sounds/music. In a layout the controller gets the one that it begins with, and is
// known by the name of its object: Music::Get().Controller("MainThemeController").
class PlaylistController : public Component {
    BOOST_DESCRIBE_CLASS(PlaylistController, (Component), (), (), (playlist_, piece_, volume_, isPaused_, yieldsTo_))

public:
    // Without a piece it goes on with the one it had, or begins another playlist with its first one. Ends a pause. What
    // doesn't exist is logged and changes nothing.
    void Start(std::string_view playlist, std::string_view piece = {});
    void ChangePiece(std::string_view piece) { Start(playlist_, piece); }
    const std::string& Piece() const { return piece_; }

    void Pause() { isPaused_ = true; }
    void Resume() { isPaused_ = false; }
    bool IsPaused() const { return isPaused_; }

    // Its own volume, from 0 to 1.
    float Volume() const { return volume_; }
    // What is heard: that times Music::Volume, and only a fifth of it while a sound plays that is a tune itself.
    float Loudness() const;
    // Over so many seconds, from where it is now.
    void FadeTo(float volume, double seconds);

protected:
    void OnBuilt() override;

private:
    friend class Music;

    struct Voice {
        std::string piece;
        std::shared_ptr<MusicStream> stream;  // none without a sound device
        float presence;                       // from 0 to 1, while one piece gives way to the next
    };

    void Update();

    std::string playlist_, piece_;
    float volume_ = 1;
    bool isPaused_ = false;
    std::vector<std::string> yieldsTo_;  // sounds that are tunes
    float room_ = 1;                     // what these leave of it
    float volumeAfterFade_ = 1;
    double fadeLeft_ = 0;
    std::vector<Voice> voices_;  // of all pieces that were heard; the last one is what should be heard now
};

}  // namespace hearth
