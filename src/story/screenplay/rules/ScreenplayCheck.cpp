/*
 * Goes through the rows of screenplays without playing them and collects mistakes. For each row
 * Run makes the act once, so that what its constructor throws or logs becomes a mistake, and then
 * looks at flags, people and parameters by itself. CheckParams picks by kind what has to exist in
 * the home or among the sounds. A row may add several mistakes, as the search doesn't stop at the
 * first.
 */
#include "story/screenplay/rules/ScreenplayCheck.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "location/people/CharacterBehaviour.h"
#include "story/screenplay/rules/ActText.h"
#include "story/screenplay/rules/ScreenplayActFactory.h"

namespace hearth {

namespace {

class Check {
public:
    Check(const ScreenplayActResource& row, const SceneObject& home, std::vector<ActMistake>& mistakes)
        : row_(row), home_(home), mistakes_(mistakes) {}

    void Run() {
        if (row_.actType == ActType::None) Add("there is no such kind of act");
        // Listens until Run returns, so complaints logged by the parsers further down are counted
        // as well.
        const LogListener complaints([this](const LogLine& line) { Add(line.message); });
        try {
            // The act is thrown away; only its making counts. DelayAct, for one, throws here when
            // its text holds no number.
            ScreenplayActFactory::Create(row_);
        } catch (const std::exception& error) {
            Add(error.what());
        }
        for (const std::string_view flag : Split(row_.flags, ','))
            if (!Trim(flag).empty() && ScreenplayAct::ParseFlags(flag).empty())
                Add("there is no flag " + std::string(flag));
        for (const std::string_view person : Split(row_.subjects, ','))
            if (!person.empty() && !IsWhoeverSpeaks(person) && ActText::ParseCharacters(person).empty())
                Add("nobody is called " + std::string(person));
        CheckParams();
    }

private:
    bool IsWhoeverSpeaks(std::string_view person) const {
        // DialogAct finds its characters by itself for this word; in other kinds it is checked
        // like a name.
        return row_.actType == ActType::Dialog && EqualsIgnoreCase(Trim(person), "AUTO");
    }
    void Add(std::string what) { mistakes_.push_back({row_.screenplayId, row_.actNumber, std::move(what)}); }

    void CheckParams() {
        switch (row_.actType) {
            case ActType::Sound:
            case ActType::SoundBegin:
            case ActType::SoundEnd:
                return NeedSound(row_.actParams);
            case ActType::CharAction:
                return ForEach(',', [this](CharacterId who, std::string_view group) {
                    // "Wave -delay 0.5" leaves "Wave"; without "-delay", find gives npos and the
                    // whole group stays. False asks for an animation that ends.
                    NeedReaction(who, Trim(group.substr(0, group.find("-delay"))), false);
                });
            case ActType::CharActionBegin:
                return ForEach(',', [this](CharacterId who, std::string_view group) {
                    // With nullopt the animation only has to exist, looping or not.
                    NeedReaction(who, Trim(group.substr(0, group.find("-delay"))), std::nullopt);
                });
            case ActType::CharMove:
                return ForEach(';', [this](CharacterId who, std::string_view group) {
                    for (const std::string& point : ActText::Words(ActText::GetString(group, "-points")))
                        NeedPoint(point);
                    // True, as CharMoveAct refuses an animation that doesn't loop.
                    NeedReaction(who, ActText::GetString(group, "-a"), true);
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
        const std::vector<CharacterId> people = ActText::ParseCharacters(row_.subjects);
        const std::vector<std::string_view> groups = Split(row_.actParams, separator);
        // Pairs by position and stops at the shorter list: of three people with two groups, the
        // third isn't visited.
        for (std::size_t i = 0; i < people.size() && i < groups.size(); ++i) visit(people[i], groups[i]);
    }

    void NeedPoint(const std::string& name) {
        if (!name.empty() && !home_.FindAnywhere(name)) Add("the home has no point " + name);
    }
    void NeedSound(const std::string& name) {
        // Of "Katy.KatyHappy" only Katy is looked for, as it stands or as Katy.sco; the variation
        // isn't checked.
        const auto place = ContentFolder() / "sounds/effects" / name.substr(0, name.find('.'));
        if (!std::filesystem::exists(place) && !std::filesystem::exists(place.string() + ".sco"))
            Add("there is no sound " + name);
    }
    // A scene waits for ever for what doesn't end by itself.
    void NeedReaction(CharacterId who, std::string_view name, std::optional<bool> isLooping) {
        // For CharMoveAct "Run" is a way of walking, so there is no animation to look for.
        if (name.empty() || name == "Run") return;
        for (const Ref<CharacterBehaviour>& person : home_.GetAllBelow<CharacterBehaviour>(true)) {
            if (person->WhoTook() != who) continue;
            for (const CharacterAnimation& each :
                 person->Object().Get<CharacterAnimationController>()->GetAvailableAnimations()) {
                if (each.animationName != name) continue;
                if (isLooping && each.isLooping != *isLooping)
                    Add(std::string(name) + (each.isLooping ? " never ends" : " ends too early"));
                // The first animation of that name settles it, even if its loop was just reported
                // as wrong, so the last message is left for a name that nobody with this id has.
                return;
            }
        }
        Add(Format("{0} can't {1}", EnumName(who), name));
    }

    const ScreenplayActResource& row_;
    const SceneObject& home_;
    std::vector<ActMistake>& mistakes_;
};

}  // namespace

std::vector<ActMistake> FindActMistakes(const std::vector<ScreenplayActRecord>& rows, const SceneObject& home) {
    std::vector<ActMistake> mistakes;
    // Check keeps references, and the resource made here lives only to the end of this statement,
    // so Run must be called within it.
    for (const ScreenplayActRecord& row : rows) Check(ScreenplayActResource(row), home, mistakes).Run();
    return mistakes;
}

}  // namespace hearth
