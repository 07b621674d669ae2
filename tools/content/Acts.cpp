/*
 * Checks the rows of the screenplay table before a game plays them. Each row is first built as a
 * real act, to collect what the game itself complains of; then its flags, people and options are
 * read word by word, and the names in its parameters are looked up in the home, the quests and the
 * sounds. Complaints go to the place of the row in the table, and checking goes on after a
 * mistake, so one run can report several.
 */
#include <algorithm>
#include <cctype>
#include <map>

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/base/Suggestion.h"
#include "engine/base/Text.h"
#include "location/people/CharacterBehaviour.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

// What may stand in the parameters of an act, and whether numbers follow it.
struct Option {
    // Includes the dash, as it is compared with the whole word from the table.
    std::string_view name;
    bool isNumber = false;
};
// Options shared by several kinds of act, so that each is spelled and typed in one place.
constexpr Option delay{"-delay", true}, look{"-look", true}, quest{"-q", true}, point{"-p"}, reaction{"-a"},
    track{"-track"}, characters{"-characters"};

// A kind that isn't listed here takes its parameters unchecked by CheckOptions. A listed kind
// refuses every option outside its list, so a new option has to be added here too.
const std::map<ActType, std::vector<Option>> options = {
    {ActType::CharPrepare, {point, reaction, quest, track, look}},
    {ActType::CharHide, {point, reaction, quest, track, look}},
    {ActType::CharMove, {{"-points"}, reaction, delay, {"-lookBegin", true}, {"-lookEnd", true}, track}},
    {ActType::CharAction, {delay}},
    {ActType::CharActionBegin, {delay}},
    {ActType::CharLookToward, {look, characters, point, quest}},
    {ActType::PutItemOn, {{"-item"}, point, reaction, look, delay}},
    {ActType::RemoveItemFrom, {{"-item"}, delay}},
    {ActType::CameraFocus, {characters, quest}},
    {ActType::CameraZoom, {{"-zoom", true}, {"-time", true}}},
    {ActType::WorldAnimation, {delay}},
    {ActType::EarthquakeBegin, {{"-vibrate"}}},
};

// Whatever can't be read, and names of people, points, reactions and sounds that the game doesn't have.
class ActCheck {
public:
    // The place and the home are kept by reference and must outlive the check.
    ActCheck(const TableRow<ScreenplayActRecord>& row, const SceneObject& home)
        : place_(row), row_(*row), home_(home) {}

    void Run() {
        if (row_.actType == ActType::None || EnumName(row_.actType).empty()) Add("there is no such kind of act");
        // Lives until the end of Run, so complaints logged by the later steps count too. Log lines
        // of every kind become mistakes here, plain messages included.
        const LogListener complaints([this](const LogLine& line) { Add(line.message); });
        try {
            // The act itself is thrown away; what matters is whether making it throws or logs.
            ScreenplayActFactory::Create(row_);
        } catch (const std::exception& error) {
            Add(error.what());
        }
        // Flags are parsed one at a time, since the parser's empty answer can then be blamed on a
        // single word. The same goes for the people below.
        for (const std::string_view flag : Split(row_.flags, ','))
            if (!Trim(flag).empty() && ScreenplayAct::ParseFlags(flag).empty())
                Add("there is no flag " + std::string(flag));
        for (const std::string_view person : Split(row_.subjects, ','))
            if (!person.empty() && !IsWhoeverSpeaks(person) && ActText::ParseCharacters(person).empty())
                Add("nobody is called " + std::string(person));
        // Two kinds separate their groups by commas and the others by semicolons. The wrong
        // separator would run the options of several people together.
        const bool areActions = row_.actType == ActType::CharAction || row_.actType == ActType::CharActionBegin;
        for (const std::string_view group : Split(row_.actParams, areActions ? ',' : ';')) CheckOptions(group);
        CheckParams();
    }

private:
    // "AUTO" stands for no fixed person, so it would fail the search by name. It is accepted in
    // dialogs alone.
    bool IsWhoeverSpeaks(std::string_view person) const {
        return row_.actType == ActType::Dialog && EqualsIgnoreCase(Trim(person), "AUTO");
    }
    void Add(std::string what) { place_.Add(std::move(what)); }

    void CheckOptions(std::string_view group) {
        const auto known = options.find(row_.actType);
        if (known == options.end()) return;
        for (const std::string& word : ActText::Words(group)) {
            // An option is a dash followed by a letter, so a negative number such as "-5" is
            // passed over as a value. The cast is needed because isalpha is undefined for negative
            // chars.
            if (word.size() < 2 || word[0] != '-' || !std::isalpha(static_cast<unsigned char>(word[1]))) continue;
            const auto option = std::ranges::find(known->second, word, &Option::name);
            if (option == known->second.end()) {
                std::vector<std::string_view> names;
                for (const Option& each : known->second) names.push_back(each.name);
                Add("there is no " + word + " for " + std::string(EnumName(row_.actType)) + Suggestion(word, names));
            } else if (option->isNumber) {
                // Everything that belongs to the option must be a number, and there must be at
                // least one: "-look" with nothing after it is a mistake.
                const std::vector<std::string> numbers = ActText::Words(ActText::GetString(group, word));
                if (numbers.empty() ||
                    !std::ranges::all_of(numbers, [](const auto& text) { return ParseFloat(text).has_value(); }))
                    Add(word + " needs a number");
            }
        }
        // An absent or unreadable number gives no id and is skipped here; where the kind allows
        // "-q", the loop above has already reported it.
        if (const auto id = ActText::TryGetInt(group, "-q");
            id && !GameRegister::Get<ResourceManager>().Quests().contains(*id))
            Add("there is no quest " + std::to_string(*id));
    }

    void CheckParams() {
        switch (row_.actType) {
            case ActType::Sound:
            case ActType::SoundBegin:
            case ActType::SoundEnd:
                return NeedSound(row_.actParams);
            // The reaction is what stands before "-delay": "Wave -delay 2" gives "Wave", and
            // without a delay the whole group is taken. The act waits for its end, so it may not
            // loop.
            case ActType::CharAction:
                return ForEach(',', [this](CharacterId who, std::string_view group) {
                    NeedReaction(who, Trim(group.substr(0, group.find("-delay"))), false);
                });
            // Only begins the reaction, so it may loop or not.
            case ActType::CharActionBegin:
                return ForEach(',', [this](CharacterId who, std::string_view group) {
                    NeedReaction(who, Trim(group.substr(0, group.find("-delay"))), std::nullopt);
                });
            // Walking has no fixed length, so the reaction on the way has to loop. Its markers are
            // looked at only once the reaction itself is in order, which avoids a second complaint
            // about the same name.
            case ActType::CharMove:
                return ForEach(';', [this](CharacterId who, std::string_view group) {
                    for (const std::string& point : ActText::Words(ActText::GetString(group, "-points")))
                        NeedPoint(point);
                    const std::string reaction = ActText::GetString(group, "-a");
                    if (NeedReaction(who, reaction, true)) NeedWayToGo(who, reaction);
                });
            case ActType::PutItemOn:
                return NeedPoint(ActText::GetString(row_.actParams, "-p"));
            case ActType::CharPrepare:
            case ActType::CharHide:
            case ActType::CharLookToward:
                return ForEach(';', [this](CharacterId who, std::string_view group) {
                    NeedPoint(ActText::GetString(group, "-p"));
                    NeedReaction(who, ActText::GetString(group, "-a"), std::nullopt);
                });
            default:
                return;
        }
    }

    template <class Visit>
    void ForEach(char separator, Visit visit) {
        // People and groups are paired by position, and the shorter list decides: with two people
        // and one group, only the first person is visited. The groups are views into row_ and stay
        // valid during the visit.
        const std::vector<CharacterId> people = ActText::ParseCharacters(row_.subjects);
        const std::vector<std::string_view> groups = Split(row_.actParams, separator);
        for (std::size_t i = 0; i < people.size() && i < groups.size(); ++i) visit(people[i], groups[i]);
    }

    void NeedPoint(const std::string& name) {
        // An empty name means that no point was given, which is allowed.
        if (!name.empty() && !home_.FindAnywhere(name)) Add("the home has no point " + name);
    }
    void NeedSound(const std::string& name) {
        // Sounds are looked up by the part before the first dot, so "door.wav" is sought as
        // "door"; the complaint shows the full name.
        if (!HasSound(name.substr(0, name.find('.')))) Add("there is no sound " + name);
    }
    // A scene waits for ever for what doesn't end by itself.
    bool NeedReaction(CharacterId who, std::string_view name, std::optional<bool> isLooping) {
        // No reaction at all and "Run" are accepted for anybody, even for someone who isn't in the
        // home.
        if (name.empty() || name == "Run") return true;
        if (const CharacterAnimationController* const person = Find(who))
            for (const CharacterAnimation& each : person->GetAvailableAnimations()) {
                // The first animation of that name decides. Without a wish about looping the name
                // is enough; otherwise a mismatch is explained by its direction, and the general
                // complaint below is left out.
                if (each.animationName != name) continue;
                if (!isLooping || each.isLooping == *isLooping) return true;
                Add(std::string(name) + (each.isLooping ? " never ends" : " ends too early"));
                return false;
            }
        Add(Format("{0} can't {1}", EnumName(who), name));
        return false;
    }
    // Whoever does something on the way sets off at a marker of that.
    void NeedWayToGo(CharacterId who, std::string_view name) {
        const CharacterAnimationController* const person = Find(who);
        if (name.empty() || name == "Run" || !person || person->LetsWalk(name)) return;
        Add(std::string(name) + " can't be done while walking: none of its markers says notIgnoreMove and startMoving");
    }
    const CharacterAnimationController* Find(CharacterId who) const {
        // The first person in the home who took this character is used. If there is none, or that
        // one has no controller, the answer is null, and NeedReaction reports the reaction as
        // impossible.
        for (const Ref<CharacterBehaviour>& person : home_.GetAllBelow<CharacterBehaviour>(true))
            if (person->WhoTook() == who) return person->Object().Get<CharacterAnimationController>().Get();
        return nullptr;
    }

    const TablePlace& place_;
    const ScreenplayActResource row_;
    const SceneObject& home_;
};

}  // namespace

void CheckActs(Tables& tables) {
    // The home is the same for all rows, so it is looked up once.
    const SceneObject& home = *Templates::Get().Find("home");
    for (const auto& row : tables.Rows("screenplayActs", *tables.configs.screenplayActs)) ActCheck(row, home).Run();
}

}  // namespace hearth
