/*
 * Plays a text of commands as if a player had made the moves. The constructor checks the form of
 * each line up front, so a badly formed command fails before anything is played. Step then drives
 * one routine that goes through the commands in order, and waits between frames where a command
 * takes time. Moves go into Input's queue, where they wait for the next frame like those from the
 * window. Places are looked up when their command runs, so a tap can hit an object that an earlier
 * command brought up.
 */
#include "engine/ui/InputScript.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Input.h"

namespace hearth {

namespace {

const std::map<std::string_view, Key> Keys{
    {"back", Key::Back}, {"enter", Key::Enter}, {"backspace", Key::Backspace}, {"delete", Key::Delete},
    {"left", Key::Left}, {"right", Key::Right}, {"home", Key::Home},           {"end", Key::End}};

// What each command takes. The last word of `type` and `shot` is the rest of the line.
struct Form {
    const char* usage;
    // Counts the command itself; ReadWords and the constructor both go by this table.
    std::size_t words;
    bool takesRest = false;
};
const std::map<std::string_view, Form> Forms{{"wait", {"wait SECONDS", 2}},       {"tap", {"tap AT", 2}},
                                             {"drag", {"drag AT AT SECONDS", 4}}, {"key", {"key back", 2}},
                                             {"hold", {"hold AT AT SECONDS", 4}}, {"drop", {"drop", 1}},
                                             {"type", {"type TEXT", 2, true}},    {"shot", {"shot FILE", 2, true}}};

// Gives nothing unless the text is two numbers with one comma between; PlaceOf then takes it for
// an object's path.
std::optional<Vector2> ReadPlace(std::string_view at) {
    const std::vector<std::string_view> numbers = Split(at, ',');
    if (numbers.size() != 2) return std::nullopt;
    const std::optional<float> x = ParseFloat(numbers[0]), y = ParseFloat(numbers[1]);
    return x && y ? std::optional(Vector2{*x, *y}) : std::nullopt;
}

bool IsDuration(const std::string& text) {
    const std::optional<double> seconds = ParseDouble(text);
    // The comparisons also turn away infinity and values that are not a number, which would make a
    // wait endless or meaningless.
    return seconds && *seconds >= 0 && *seconds < 1e9;
}

// Expects a trimmed line, as a leading blank would yield an empty first word. Once the first word
// is known, its form tells whether the rest stays in one piece: "type Any text" gives "type" and
// "Any text".
std::vector<std::string> ReadWords(std::string_view line) {
    std::vector<std::string> words;
    while (!line.empty()) {
        const Form* form = words.size() == 1 && Forms.contains(words[0]) ? &Forms.at(words[0]) : nullptr;
        const std::size_t end =
            form && form->takesRest ? line.size() : std::min(line.find_first_of(" \t"), line.size());
        words.emplace_back(line.substr(0, end));
        line = Trim(line.substr(end));
    }
    return words;
}

// The active object whose path ends so, depth first.
Ref<SceneObject> FindByPath(const std::vector<std::unique_ptr<SceneObject>>& objects, const std::string& end) {
    for (const auto& object : objects) {
        // Its children are skipped with it.
        if (!object->IsActive()) continue;
        // The added slashes make whole names match: "Board/Cell1" finds "Canvas/Board/Cell1" but
        // not "Canvas/SideBoard/Cell1".
        if (("/" + object->Path()).ends_with("/" + end)) return object.get();
        if (const Ref<SceneObject> found = FindByPath(object->Children(), end)) return found;
    }
    return nullptr;
}

}  // namespace

// The routine is created before commands_ is filled, so it must not start until Step is called. It
// also holds on to this object, which therefore has to stay where it is.
InputScript::InputScript(std::string_view text, std::string name,
                         std::function<void(const std::filesystem::path&)> savePicture)
    : name_(std::move(name)), savePicture_(std::move(savePicture)), player_(Play()) {
    int number = 0;
    for (const std::string_view line : Split(text, '\n')) {
        ++number;
        Command command{number, ReadWords(Trim(line))};
        const std::vector<std::string>& words = command.words;
        if (words.empty() || words[0].starts_with('#')) continue;
        const auto form = Forms.find(words[0]);
        if (form == Forms.end())
            throw FormatError(Where(number) + "\"" + words[0] +
                              "\" is no command; there are wait, tap, drag, hold, drop, key, type and shot");
        // The word count is tested first so that the later tests can index freely. Only drag and
        // hold have four words, the last being their duration. Play relies on these checks when it
        // reads durations and keys without testing them again.
        const bool isGood = words.size() == form->second.words && (words[0] != "wait" || IsDuration(words[1])) &&
                            (words.size() != 4 || IsDuration(words[3])) &&
                            (words[0] != "key" || Keys.contains(words[1]));
        if (!isGood) throw FormatError(Where(number) + "this should be: " + form->second.usage);
        commands_.push_back(std::move(command));
    }
}

bool InputScript::Step() {
    return player_.Step();
}

Vector2 InputScript::PlaceOf(const std::string& at) const {
    // Scripts count in canvas units, Input in pixels.
    if (const std::optional<Vector2> place = ReadPlace(at)) return *place * Screen::Get().CanvasScale();
    const Ref<SceneObject> object = FindByPath(Scene::Get().Roots(), at);
    if (!object) throw Error("there is no active object " + at);
    const RectTransform* rect = object->GetTransform().AsRect();
    // A rectangle is hit in its middle, wherever its own origin lies.
    return rect ? rect->ToWorld(rect->LocalBox().Center()) : object->GetTransform().Position().Flat();
}

Routine InputScript::Play() {
    for (const Command& command : commands_) {
        try {
            // The command is passed by value, so the inner routine keeps its own copy while it
            // waits.
            co_await Play(command);
        } catch (const Error& error) {
            throw Error(Where(command.line) + error.Message());
        }
    }
}

Routine InputScript::Play(Command command) {
    Input& input = Input::Get();
    const std::vector<std::string>& words = command.words;
    const auto now = [] { return Clock::Get().UnscaledTime(); };
    if (words[0] == "wait") {
        // The small slack keeps rounding in the summed frame times from costing an extra frame. A
        // wait of 0 ends at once, without a frame.
        const double end = now() + *ParseDouble(words[1]) - 1e-6;
        while (now() < end) co_await NextFrame();
    } else if (words[0] == "tap") {
        // Looked up once, so the release comes at the same place even if the press moves the
        // object.
        const Vector2 place = PlaceOf(words[1]);
        input.PressPointer(0, place);
        co_await NextFrame();
        input.ReleasePointer(0, place);
        co_await NextFrame();
    } else if (words[0] == "drop") {
        input.ReleasePointer(0, input.PointerPlace());
        co_await NextFrame();
    } else if (words[0] == "drag" || words[0] == "hold") {
        // Both ends are fixed before the press, which may itself move things.
        const Vector2 from = PlaceOf(words[1]), to = PlaceOf(words[2]);
        const double start = now(), seconds = *ParseDouble(words[3]);
        input.PressPointer(0, from);
        co_await NextFrame();
        // With a duration of 0 the loop is never entered, so nothing is divided by zero.
        while (now() - start < seconds - 1e-6) {
            input.MovePointer(0, Lerp(from, to, static_cast<float>((now() - start) / seconds)));
            co_await NextFrame();
        }
        // The loop stops short of the end, so the exact goal is sent here and gets a frame of its
        // own before the release.
        input.MovePointer(0, to);
        co_await NextFrame();
        // The finger stays down for the commands that follow, until a release such as that of
        // drop.
        if (words[0] == "hold") co_return;
        input.ReleasePointer(0, to);
        co_await NextFrame();
    } else if (words[0] == "key") {
        input.PressKey(Keys.at(words[1]));
        co_await NextFrame();
    } else if (words[0] == "type") {
        input.Type(words[1]);
        co_await NextFrame();
    } else {
        // Takes no frame, so the picture shows the state that the previous command left.
        savePicture_(words[1]);
    }
}

}  // namespace hearth
