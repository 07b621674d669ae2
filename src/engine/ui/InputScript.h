#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vector.h"
#include "engine/frame/Routine.h"

namespace hearth {

// A player that reads its moves from a text, one a line:
//
//     wait 0.5                      seconds
//     tap 540,960                   canvas units from the lower left of the screen
//     tap Board/Cell12              or an object: its name or the last names of its path
//     drag Board/Cell12 540,960 0.3 in so many seconds
//     hold Board/Cell12 540,960 0.3 the same, and the finger stays down
//     drop                          until here
//     key back
//     type Any text
//     shot board.png
//
// Empty lines and those that begin with # are left out.
class InputScript {
public:
    // `name` stands in messages. Throws FormatError that names the line when there is one that it doesn't understand.
    InputScript(std::string_view text, std::string name, std::function<void(const std::filesystem::path&)> savePicture);

    // Before each frame; false when all is done. Throws when an object is not there, or a picture can't be saved.
    bool Step();

private:
    struct Command {
        int line;
        std::vector<std::string> words;  // the first is the command itself
    };

    Routine Play();
    Routine Play(Command command);
    Vector2 PlaceOf(const std::string& at) const;
    std::string Where(int line) const { return name_ + ":" + std::to_string(line) + ": "; }

    std::string name_;
    std::function<void(const std::filesystem::path&)> savePicture_;
    std::vector<Command> commands_;
    SteppedRoutine player_;
};

}  // namespace hearth
