#pragma once

namespace hearth {

// A page of the diary.
class IDiaryTab {
public:
    // It must not be left now.
    virtual bool ContentAnimating() const = 0;
    virtual void Prepare() = 0;        // whenever the window opens
    virtual bool IsValid() const = 0;  // there is something to see

protected:
    ~IDiaryTab() = default;
};

}  // namespace hearth
