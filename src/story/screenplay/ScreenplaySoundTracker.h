#pragma once

#include <string>
#include <vector>

namespace hearth {

// Remembers which sounds a screenplay has begun that go on until somebody ends them.
class ScreenplaySoundTracker {
public:
    void Track(std::string name) { names_.push_back(std::move(name)); }
    // Those that nobody has ended fade out now, with a warning.
    void Validate() const;

private:
    std::vector<std::string> names_;
};

}  // namespace hearth
