#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/PlaylistController.h"

namespace hearth {

// The music behind the game: all playlist controllers, and the volume above them.
class Music {
public:
    Music();
    static Music& Get();

    // By the name of its object. One that isn't there is warned of once; then a silent one takes its place.
    PlaylistController& Controller(std::string_view name);

    float Volume() const { return volume_; }
    void SetVolume(float volume) { volume_ = volume; }

private:
    friend class PlaylistController;

    struct Piece {
        std::string name;
        std::filesystem::path file;
    };

    void Update();
    // The first one without a name; none, and a warning, when there is no such piece.
    const Piece* Find(std::string_view playlist, std::string_view piece) const;

    std::map<std::string, std::vector<Piece>, std::less<>> playlists_;
    std::vector<Ref<PlaylistController>> controllers_;
    float volume_ = 1;
};

}  // namespace hearth
