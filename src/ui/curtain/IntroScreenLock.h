#pragma once

#include <memory>
#include <set>
#include <string>

#include "engine/base/Ref.h"

namespace hearth {

class IntroBehaviour;
class IntroScreenLock;

// Keeps the curtain of the start down. Release it once what it stands for is done; with the last one the curtain rises.
class IntroScreenHold {
public:
    explicit IntroScreenHold(IntroScreenLock& lock) : lock_(lock) {}
    void Release();

private:
    IntroScreenLock& lock_;
};

// Everybody who must be ready before the player sees the game takes a hold here.
class IntroScreenLock {
public:
    void Bind(Ref<IntroBehaviour> intro);
    void ShowIntro();

    // Once the curtain rises, holds change nothing any more.
    std::shared_ptr<IntroScreenHold> Hold();
    void Release(const IntroScreenHold& hold);

    // Until it has faded away.
    bool IsSeen() const { return intro_ || rising_; }

    void SetAwaitsPlayer(bool isAwaited);
    void SetProfileId(const std::string& id);

private:
    Ref<IntroBehaviour> intro_, rising_;
    std::set<std::shared_ptr<IntroScreenHold>> holds_;
};

}  // namespace hearth
