#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/Mixer.h"

namespace hearth {

enum class PlayResult { Unknown, NotPlayed, Played, Scheduled };

struct SoundOptions {
    float volume = 1;
    double delay = 0;                 // seconds until it begins
    std::string_view variation = {};  // none: they take turns
    bool isLooping = false;
    double fadeIn = 0;
};

// The short sounds of the game, by the names of their groups: a click, a merge, a voice. A group has one variation or
// several. With and without a sound device, heard or not, they keep the same time.
//
//     Sounds::Get().Play("Click");
//     Sounds::Get().Play("BoxGrid", {.delay = 0.125});
class Sounds {
public:
    Sounds();
    ~Sounds();
    static Sounds& Get();

    // An unknown name is warned of once and is no failure. Nothing plays while sounds are switched off.
    PlayResult Play(std::string_view group, const SoundOptions& options = {});

    // Of the whole group, or of one variation. What waits for its delay counts as playing.
    bool IsPlaying(std::string_view group, std::string_view variation = {}) const;
    void FadeOut(std::string_view group, double seconds, std::string_view variation = {});
    void Stop(std::string_view group, std::string_view variation = {}) { FadeOut(group, 0, variation); }
    // In seconds, of the variation or of the group's first one; 0 when there is none.
    double Length(std::string_view group, std::string_view variation = {});

    // Switching off ends everything that plays. A SoundSwitch in the scene does it by its activity.
    bool IsOn() const { return isOn_; }
    void SetOn(bool isOn);

private:
    struct Variation {
        std::string name;
        std::filesystem::path file;
        double length = 0;
    };
    struct Group {
        std::vector<Variation> variations;
        std::size_t next = 0;
    };
    struct Playing {
        const Group* group;
        Variation* variation;
        float volume;
        bool isLooping;
        double fadeIn;
        double begin, end;  // in real time
        bool hasBegun = false;
        Mixer::Voice voice = {};
    };

    Group* Find(std::string_view group);
    static Variation* Find(Group& group, std::string_view variation);
    static void Begin(Playing& playing);
    void Update();

    std::map<std::string, Group, std::less<>> groups_;
    std::vector<Playing> playing_;
    bool isOn_ = true;
};

}  // namespace hearth
