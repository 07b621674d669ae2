#pragma once

#include <array>

#include "data/resources/DialogResource.h"
#include "data/resources/QuestResource.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class CanvasGroup;
class Image;
class PersonInfo;
class Text;

// Two people who talk: a cloud with the line that is said, their portraits, and a button for the next line. Some lines
// show a thing that comes flying from the quest's place in the home.
//
// Next is never blocked: a press breaks off whatever still moves for the line before.
class DialogBox final : public Component {
    BOOST_DESCRIBE_CLASS(DialogBox, (Component),
                         (OnNextClick, OnWordsClick, OnSkipClick, text, cloudObject, cloudCanvas, tail, leftPerson,
                          rightPerson, questItemIcon, questItemFX),
                         (), ())

public:
    using Quest = Shared<QuestResource>;
    using Line = Shared<const DialogResource>;
    using OnClosed = Callback<void(const Quest&)>;
    using IsLast = Callback<bool(const DialogResource&)>;

    Ref<Text> text;
    Ref<SceneObject> cloudObject;  // grows
    Ref<CanvasGroup> cloudCanvas;  // fades, with all that comes and goes together
    Ref<SceneObject> tail;         // leads to the left one, mirrored to the other
    Ref<PersonInfo> leftPerson, rightPerson;
    Ref<Image> questItemIcon;      // its parent is the frame that it flies into
    Ref<SceneObject> questItemFX;  // when it has landed

    // Takes the place of what is being said, which counts as closed. All but the line may be none; without a language
    // it is the player's.
    void Show(const Quest& quest, const Line& firstLine, OnClosed onClosed = nullptr, IsLast isLast = nullptr,
              std::string language = {});
    void ShowById(int lineId);
    // By force it calls nobody back.
    void CloseWindow(bool force);

    void OnNextClick();
    // Not while they change: whoever taps twice has not read them.
    void OnWordsClick();
    void OnSkipClick() { CloseWindow(false); }

protected:
    void OnBuilt() override;

private:
    enum Side { Left, Right };
    static constexpr std::array<Side, 2> Sides{Left, Right};

    PersonInfo& At(Side side) const;
    const std::string& PersonIn(Side side) const;
    const std::string& EmotionIn(Side side) const;
    bool Speaks(Side side) const { return line_->orator == side + 1; }
    std::string Translate(const std::string& term) const;
    void UpdateNames();

    void Change(Routine change);
    Routine Appear();
    Routine GoToNextLine();
    Routine SwitchPersons();
    Routine SwapText();
    Routine BringQuestItem();
    Routine Close();
    void TellClosed();

    Quest quest_;
    Line line_;
    OnClosed onClosed_;
    IsLast isLast_;
    std::string language_;
    float nameSize_ = 0;
    RoutineHandle change_, closing_;
};

}  // namespace hearth
