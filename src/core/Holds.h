#pragma once

#include <memory>

namespace hearth {

// Something that is on as long as anybody wants it. Whoever takes a hold keeps it; letting go, by `hold = nullptr` or
// by being destroyed, gives it back, so no way out can leave the thing on for ever.
class Holds {
public:
    using Hold = std::shared_ptr<const void>;

    [[nodiscard]] Hold Take() const { return all_; }
    bool Any() const { return all_.use_count() > 1; }

private:
    Hold all_ = std::make_shared<char>();
};

}  // namespace hearth
