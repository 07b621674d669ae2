/*
 * Answers questions about a Linux machine from system files, uname, SDL and the network
 * interfaces. Device::Get hands out the device held by CurrentDevice, a ThisDevice until Replace
 * puts another in its place. UniqueId reads the player's id from two files, makes one if neither
 * has it, and then keeps it in memory. IsInternetReachable keeps its last look for a second and
 * depends on what UseServer was told. The other answers keep nothing between calls.
 */
#include "engine/system/Device.h"

#include <SDL_locale.h>
#include <SDL_misc.h>
#include <SDL_platform.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/random.h>
#include <sys/utsname.h>

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/frame/Engine.h"
#include "engine/system/Application.h"
#include "engine/system/Echo.h"
#include "engine/system/Http.h"

namespace hearth {

namespace {

struct Language {
    std::string_view code, name;
};

// Matched by the whole code. Chinese is not listed, because its name depends on the country, see
// SystemLanguage.
constexpr Language languages[] = {
    {"af", "Afrikaans"},  {"ar", "Arabic"},    {"be", "Belarusian"}, {"bg", "Bulgarian"}, {"ca", "Catalan"},
    {"cs", "Czech"},      {"da", "Danish"},    {"de", "German"},     {"el", "Greek"},     {"en", "English"},
    {"es", "Spanish"},    {"et", "Estonian"},  {"eu", "Basque"},     {"fi", "Finnish"},   {"fo", "Faroese"},
    {"fr", "French"},     {"he", "Hebrew"},    {"hi", "Hindi"},      {"hr", "Croatian"},  {"hu", "Hungarian"},
    {"id", "Indonesian"}, {"is", "Icelandic"}, {"it", "Italian"},    {"ja", "Japanese"},  {"ko", "Korean"},
    {"lt", "Lithuanian"}, {"lv", "Latvian"},   {"nb", "Norwegian"},  {"nl", "Dutch"},     {"nn", "Norwegian"},
    {"no", "Norwegian"},  {"pl", "Polish"},    {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},
    {"sk", "Slovak"},     {"sl", "Slovenian"}, {"sr", "Serbian"},    {"sv", "Swedish"},   {"th", "Thai"},
    {"tr", "Turkish"},    {"uk", "Ukrainian"}, {"vi", "Vietnamese"},
};

// The text of a small system file behind a label: "PRETTY_NAME=" of /etc/os-release. The first line without a label.
std::string Fact(const char* file, std::string_view label, char separator) {
    std::optional<std::string> text;
    try {
        text = ReadFile(file);
    } catch (const FileError&) {
        return {};  // some machines keep such things from ordinary programs
    }
    if (!text) return {};
    for (std::string_view line : Split(*text, '\n')) {
        if (!line.starts_with(label)) continue;
        // PRETTY_NAME="Some Linux" loses its first 12 characters here and its quotes below.
        // Without a separator find gives npos, npos + 1 is 0, and the line stays whole.
        if (!label.empty()) line.remove_prefix(std::min(line.find(separator) + 1, line.size()));
        line = Trim(line);
        if (line.size() >= 2 && line.front() == '"' && line.back() == '"') line = line.substr(1, line.size() - 2);
        return std::string(line);
    }
    return {};
}

std::string OrElse(std::string text, const char* other) {
    return text.empty() ? other : text;
}

constexpr std::size_t IdLength = 32;

// Empty when there is none in this file.
std::string KeptId(const std::filesystem::path& file) {
    const auto kept = ReadOrLayAside(file);
    if (!kept) return {};
    // It travels in a header of every request: one that can't would cut the player off for good. And with half of it
    // this would be another device, whose game the server doesn't believe.
    const auto isDigit = [](unsigned char c) { return std::isxdigit(c) != 0; };
    // One character too many, such as a line break at the end, is refused like one too few.
    if (kept->size() == IdLength && std::ranges::all_of(*kept, isDigit)) return *kept;
    LogError(file.string() + " is broken");
    return {};
}

std::string NewId() {
    // Not from the game's source of chance: whoever guesses the seed must not become this player.
    std::array<unsigned char, IdLength / 2> bytes;
    // Fewer bytes than asked for count as failure too: the rest of the array would not be random.
    if (getrandom(bytes.data(), bytes.size(), 0) != static_cast<ssize_t>(bytes.size()))
        throw Error("the system has no random numbers");
    std::string id;
    for (const unsigned char byte : bytes) {
        // The high half comes first and zeros are written out: 0x0a becomes 0a, so 16 bytes always
        // make 32 digits, the length that KeptId asks for.
        id += "0123456789abcdef"[byte >> 4];
        id += "0123456789abcdef"[byte & 15];
    }
    return id;
}

class ThisDevice : public Device {
public:
    std::string UniqueId() override {
        if (!id_.empty()) return id_;
        // The second one lies beside the saved game, which is worth nothing without it.
        const std::filesystem::path files[] = {DataFolder() / "device-id", DataFolder() / "ostrel-db" / "device-id"};
        // The first file wins if both hold an id. The loop after this one writes the id wherever
        // it is missing or different, so one lost file is restored from the other and an ordinary
        // start writes nothing.
        for (const std::filesystem::path& file : files)
            if (id_.empty()) id_ = KeptId(file);
        if (id_.empty()) id_ = NewId();
        for (const std::filesystem::path& file : files)
            if (KeptId(file) != id_) ReplaceFile(file, id_);
        return id_;
    }

    std::string Model() override { return OrElse(Fact("/sys/devices/virtual/dmi/id/product_name", "", 0), "PC"); }
    std::string OperatingSystem() override {
        utsname system{};
        uname(&system);
        return OrElse(Fact("/etc/os-release", "PRETTY_NAME", '='), system.sysname) + " " + system.machine;
    }
    std::string Processor() override {
        utsname system{};
        uname(&system);
        // The line is repeated for each core, and Fact takes the first. Where there is none, the
        // architecture stands in.
        return OrElse(Fact("/proc/cpuinfo", "model name", ':'), system.machine);
    }
    std::string Platform() override { return SDL_GetPlatform(); }
    bool IsMobile() override { return false; }

    std::string SystemLanguage() override {
        std::string found = "Unknown";
        SDL_Locale* const wanted = SDL_GetPreferredLocales();
        // SDL lists the languages by preference and ends with an entry without a language; only
        // the first is looked at.
        if (wanted && wanted->language) {
            const std::string_view code = wanted->language, country = wanted->country ? wanted->country : "";
            const auto known = std::ranges::find(languages, code, &Language::code);
            if (code == "zh")
                found =
                    country == "TW" || country == "HK" || country == "MO" ? "ChineseTraditional" : "ChineseSimplified";
            else if (known != std::end(languages))
                found = known->name;
        }
        // Code and country point into this list, so it must outlive their last use.
        SDL_free(wanted);
        return found;
    }

    std::string ApplicationVersion() override { return HEARTHFOLD_VERSION; }
    bool IsDebugBuild() override {
#ifdef NDEBUG
        return false;
#else
        return true;
#endif
    }

    // Asked many times a frame, and it walks all network interfaces: one look a second is enough.
    bool IsInternetReachable() override {
        if (isServerHere_) return true;
        const double now = Clock::Get().RealTime();
        // Below 0 means never looked. The last condition covers a clock that is behind the last
        // look, which would otherwise keep an old answer until it caught up.
        if (lookedAt_ < 0 || now >= lookedAt_ + 1 || now < lookedAt_) {
            hasNetwork_ = HasNetwork();
            lookedAt_ = now;
        }
        return hasNetwork_;
    }
    void UseServer(const std::string& url) override { isServerHere_ = IsLocalAddress(url); }

    void Ping(const std::string& address, int timeoutMilliseconds, Callback<void(const EchoReply&)> answer) override {
        // 1500 becomes 1.5; divided by a whole 1000 it would be 1.
        EchoRequests::Get().Send(address, timeoutMilliseconds / 1000.0, std::move(answer));
    }

    // SDL hands the address to the desktop's opener as one argument, without a shell.
    bool OpenLink(const std::string& url) override {
        if (!url.starts_with("https://")) {
            LogError("only https pages are opened, not " + url);
            return false;
        }
        return SDL_OpenURL(url.c_str()) == 0;
    }
    void Quit() override { Application::Get().Quit(); }

private:
    static bool HasNetwork() {
        ifaddrs* all = nullptr;
        if (getifaddrs(&all) != 0) return false;
        bool found = false;
        // An interface can come without an address, so ifa_addr may be null. The loop ends by its
        // condition and not by a return, so the list is freed below in either case.
        for (const ifaddrs* each = all; each && !found; each = each->ifa_next) {
            const bool hasAddress =
                each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
            // Loopback runs without any network and must not count.
            found = hasAddress && (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
        }
        freeifaddrs(all);
        return found;
    }

    std::string id_;
    bool isServerHere_ = false;
    bool hasNetwork_ = false;
    double lookedAt_ = -1;
};

struct CurrentDevice {
    std::unique_ptr<Device> device = std::make_unique<ThisDevice>();
};

}  // namespace

Device& Device::Get() {
    return *Engine::Part<CurrentDevice>().device;
}

void Device::Replace(std::unique_ptr<Device> other) {
    // The former device is freed here with all it kept, its id and server included; a reference
    // from an earlier Get must not be used afterwards.
    Engine::Part<CurrentDevice>().device = std::move(other);
}

}  // namespace hearth
