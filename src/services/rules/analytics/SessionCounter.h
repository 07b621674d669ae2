#pragma once

namespace hearth {

// Counts how often the game was started, and in the first week tells the marketing services.
class SessionCounter {
public:
    void Increment();
    int Count() const;
    void ReportSession() const;
};

}  // namespace hearth
