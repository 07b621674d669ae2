/*
 * Turns the command line into an Options value. Read goes through the arguments once: it sets
 * flags itself and looks up other names in the table of WithValue, whose setter then gets the
 * following argument. A setter stores the value and returns whether it is acceptable, and Read
 * makes an ArgumentError of a false. Help lists the names separately, so a new option has to be
 * added there as well.
 */
#include "app/Options.h"

#include <functional>
#include <map>

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/system/Http.h"

namespace hearth {

namespace {

using Setter = std::function<bool(Options&, const std::string&)>;

// "1280x720" becomes 1280 by 720. Both sides must be whole numbers from 64 to 8192, ends included,
// so "32x720", "9000x720" and a lone "1280" give nothing.
std::optional<Vector2> ReadSize(const std::string& text) {
    const std::vector<std::string_view> sides = Split(text, 'x');
    if (sides.size() != 2) return std::nullopt;
    const std::optional<int> width = ParseInt(sides[0]), height = ParseInt(sides[1]);
    if (!width || !height || std::min(*width, *height) < 64 || std::max(*width, *height) > 8192) return std::nullopt;
    return Vector2{static_cast<float>(*width), static_cast<float>(*height)};
}

// The pointer to the member is captured, so one function makes the setters for several fields. An
// empty value is refused, and Read throws.
Setter Path(std::filesystem::path Options::* field) {
    return [field](Options& options, const std::string& value) {
        options.*field = value;
        return !value.empty();
    };
}
Setter Word(std::string Options::* field) {
    return [field](Options& options, const std::string& value) {
        options.*field = value;
        return !value.empty();
    };
}

// The map is static, so that the two calls in Read return the same one and their iterators can be
// compared.
const std::map<std::string, Setter, std::less<>>& WithValue() {
    static const std::map<std::string, Setter, std::less<>> options{
        {"--for",
         [](Options& options, const std::string& value) {
             options.seconds = ParseDouble(value);
             // The first test must come before the value is read, as text that is no number leaves
             // seconds empty. A NaN fails the comparisons and is refused too.
             return options.seconds && *options.seconds >= 0 && *options.seconds < 1e9;
         }},
        {"--shot", Path(&Options::picture)},
        {"--script", Path(&Options::script)},
        {"--seed",
         [](Options& options, const std::string& value) {
             const std::optional<std::int64_t> seed = ParseLong(value);
             // Negative seeds are allowed and wrap around: -1 becomes 18446744073709551615.
             if (seed) options.seed = static_cast<std::uint64_t>(*seed);
             return seed.has_value();
         }},
        {"--data", Path(&Options::dataFolder)},
        {"--server",
         [](Options& options, const std::string& value) {
             options.server = value;
             // Plain http passes only for addresses that IsSafeAddress accepts. Throwing here
             // instead of returning false gives the player this reason rather than the general
             // message of Read.
             if (value.starts_with("http://") && !IsSafeAddress(value))
                 throw ArgumentError("only https leads to other machines, not " + value);
             return value.starts_with("http://") || value.starts_with("https://");
         }},
        {"--window",
         [](Options& options, const std::string& value) {
             const std::optional<Vector2> size = ReadSize(value);
             if (size) options.window = *size;
             return size.has_value();
         }},
        {"--look", Word(&Options::look)},
    };
    return options;
}

}  // namespace

// Later arguments overwrite earlier ones, so of an option given twice the last value counts.
Options Options::Read(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        if (name == "--help" || name == "-h") {
            options.isHelpAsked = true;
        } else if (name == "--headless") {
            options.isHeadless = true;
        } else if (const auto option = WithValue().find(name); option == WithValue().end()) {
            throw ArgumentError("there is no option " + name + "; --help shows those there are");
        } else if (++i == arguments.size()) {
            throw ArgumentError(name + " needs a value; --help tells which");
        } else if (!option->second(options, arguments[i])) {
            throw ArgumentError("\"" + std::string(arguments[i]) + "\" is no value for " + name +
                                "; --help tells which");
        }
    }
    return options;
}

const char* Options::Help() {
    return R"(Hearthfold, a merge-puzzle game.

  ./play [OPTION]...

  --window WxH     size of the window, or of the pictures
  --data DIR       keep the player's game there, not in ~/.local/share/hearthfold
  --server URL     use this game server instead of the built-in one
  --seed N         fix every random choice, so that a run repeats itself
  --script FILE    play the commands in this file, one a line:
                     wait S, tap AT, drag AT AT S, key back, type TEXT, shot FILE,
                     and hold AT AT S, a drag that ends with drop
                   S are seconds. AT is X,Y in canvas units from the lower left of
                   the screen (1080 wide; a wide one is 1920 high), or the path of an
                   object, as in Menu/Close
  --for S          end after so many seconds
  --shot FILE      save the last picture as PNG
  --headless       run without a window, as fast as the machine can. Ends after the
                   script and --for, or after one second. Without --data it begins a
                   new game that is forgotten afterwards
  --look NAME      show a layout, a sprite or an effect instead of the game; "board" is a
                   board to play on
  --help           show this
)";
}

}  // namespace hearth
