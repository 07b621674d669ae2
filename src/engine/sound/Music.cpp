/*
 * Sorts the music files into playlists once and then drives the playlist controllers in the late
 * phase of each frame. Controllers are looked up by the name of their object, pieces by playlist
 * and file name. What is asked for and missing leads to a warning and not to a failure.
 */
#include "engine/sound/Music.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/sound/SoundFolder.h"

namespace hearth {

Music& Music::Get() {
    return Engine::Part<Music>();
}

Music::Music() {
    // The folder's name is the playlist, the file's name with its ending the piece: "town/day.ogg"
    // goes as "day.ogg" into "town". Pieces keep the order in which SoundFiles gives them.
    for (const SoundFile& each : SoundFiles("music"))
        playlists_[each.place.parent_path().filename().string()].push_back({each.place.filename().string(), each.file});
    Engine::Get().At(Phase::LateFrame, [this] { Update(); });
}

PlaylistController& Music::Controller(std::string_view name) {
    // The youngest one: a silent stand-in gives way to the real one.
    for (std::size_t i = controllers_.size(); i-- > 0;)
        if (controllers_[i] && controllers_[i]->Object().Name() == name) return *controllers_[i];
    LogWarning("there is no playlist controller \"" + std::string(name) + "\"");
    SceneObject& silent = Scene::Get().Make(std::string(name));
    // Switched off before the controller is added, so that it never sits on an active object.
    silent.SetActive(false);
    return silent.Add<PlaylistController>();
}

const Music::Piece* Music::Find(std::string_view playlist, std::string_view piece) const {
    const auto list = playlists_.find(playlist);
    if (list == playlists_.end()) {
        LogWarning("there is no playlist \"" + std::string(playlist) + "\"");
        return nullptr;
    }
    const std::vector<Piece>& pieces = list->second;
    // A list comes into being with its first piece, so begin() is a real piece when no name is
    // given.
    const auto found = piece.empty() ? pieces.begin() : std::ranges::find(pieces, piece, &Piece::name);
    if (found != pieces.end()) return &*found;
    LogWarning("the playlist \"" + std::string(playlist) + "\" has no piece \"" + std::string(piece) + "\"");
    return nullptr;
}

void Music::Update() {
    // Has to come first, as the loop below follows each reference untested. A controller's Update
    // mustn't add to or remove from this list while the loop runs.
    std::erase_if(controllers_, [](const Ref<PlaylistController>& controller) { return !controller; });
    for (const Ref<PlaylistController>& controller : controllers_) controller->Update();
}

}  // namespace hearth
