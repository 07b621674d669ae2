/*
 * Plays one dialogue at a time. Show resets the box and starts Appear; a press for the next line
 * fetches what line_ names as its successor and starts GoToNextLine, until there is none or
 * isLast_ says stop. Close then plays the way out and hands the quest to the callback. change_
 * holds the routine that moves the current line and closing_ the way out, so that a new step can
 * break off the old one. The sides, the speaker and the words are read from line_, which has to be
 * set first.
 */
#include "story/dialog/screen/DialogBox.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/system/Localization.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Pointers.h"
#include "quests/rules/QuestScene.h"
#include "story/dialog/screen/PersonInfo.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DialogBox);

void DialogBox::OnBuilt() {
    Windows::Add(*this);
    // Read before anybody is named: UpdateNames overwrites the label's size and works out later
    // sizes from this one.
    nameSize_ = leftPerson->nameLabel->FontSize();
}

PersonInfo& DialogBox::At(Side side) const {
    return side == Left ? *leftPerson : *rightPerson;
}
const std::string& DialogBox::PersonIn(Side side) const {
    return side == Left ? line_->person1 : line_->person2;
}
const std::string& DialogBox::EmotionIn(Side side) const {
    return side == Left ? line_->emotion1 : line_->emotion2;
}

std::string DialogBox::Translate(const std::string& term) const {
    return Localization::Get().Translate(term, {}, true, language_);
}

// --- From the first line to the last ---

void DialogBox::Show(const Quest& quest, const Line& firstLine, OnClosed onClosed, IsLast isLast,
                     std::string language) {
    // A box that is shown again in the middle of a dialogue still owes its old listener an answer.
    // So the routines stop and the callback is told before the new quest and line replace the old
    // ones.
    change_.Stop();
    closing_.Stop();
    while (onClosed_) TellClosed();  // it may have had something to say itself

    quest_ = quest;
    line_ = firstLine;
    onClosed_ = std::move(onClosed);
    isLast_ = std::move(isLast);
    language_ = std::move(language);

    // Tweens left from the dialogue before would write over the scales and alphas that are set
    // below.
    for (Tracked* const each : std::initializer_list<Tracked*>{&cloudObject->GetTransform(), cloudCanvas.Get(),
                                                               &text->GetTransform(), &questItemIcon->GetTransform()})
        Tweens::Get().Stop(*each);
    for (const Side side : Sides) At(side).Clear();
    questItemIcon->Object().Parent()->SetActive(false);
    questItemFX->SetActive(false);
    cloudObject->GetTransform().SetLocalScale(0);
    cloudCanvas->SetAlpha(0);
    text->GetTransform().SetLocalScale(1);
    // Appear doesn't set any words, only SwapText does on the way to a later line, so the first
    // ones are put in here.
    text->SetText(Translate(Format("Dialog/{0}", line_->id)));
    Object().SetActive(true);
    Pointers::Get().ForgiveHaste(Object());
    Change(Appear());
}

void DialogBox::ShowById(int lineId) {
    if (const Line line = GameRegister::Get<ResourceManager>().GetDialog(lineId))
        Show(nullptr, line, nullptr, nullptr, language_);
    else
        LogWarning(Format("Dialog {0} not exists", lineId));
}

void DialogBox::OnNextClick() {
    // After a skip the current line may still have a next one, and a press would start it while
    // the box is fading.
    if (closing_.IsRunning()) return;
    const int nextId = line_->nextId;
    // The end of the chain is tested first, so isLast_ isn't asked about a line whose next id is
    // 0.
    if (nextId <= 0 || isLast_(*line_)) return CloseWindow(false);
    line_ = GameRegister::Get<ResourceManager>().GetDialog(nextId);
    if (!line_) {
        LogWarning(Format("Dialog {0} not exists", nextId));
        // An unknown line is replaced by a record that has only the id, so line_ isn't null for
        // the routines that read it.
        line_ = MakeShared<DialogResource>(DialogConfigRecord{.id = nextId});
    }
    Change(GoToNextLine());
}

void DialogBox::OnWordsClick() {
    // change_ includes the 0.4 seconds that GoToNextLine waits at its end, so a tap on the words
    // does nothing until those are over, while the button works at once.
    if (!change_.IsRunning()) OnNextClick();
}

void DialogBox::CloseWindow(bool force) {
    // Dropped before the early return, so a forced close also silences a box that is already on
    // its way out.
    if (force) onClosed_ = nullptr;
    if (!Object().IsSelfActive() || closing_.IsRunning()) return;
    change_.Stop();
    // Whoever waits for the end hears of it also when something hides the box meanwhile.
    closing_ = Routines::Get().Start(*this, Close(), {.outlivesSwitchOff = true});
}

// The portraits go during the first 0.3 seconds and the cloud during the next 0.3, so the listener
// hears of the end after about 0.6.
Routine DialogBox::Close() {
    for (const Side side : Sides) At(side).BeginToLeave();
    co_await Seconds(0.3);
    ScaleTo(cloudObject->GetTransform(), 0, 0.3).Unscaled().Start();
    FadeTo(*cloudCanvas, 0, 0.3).Unscaled().Start();
    co_await Seconds(0.3);
    // Switched off before the listener is told: a callback that shows the next dialogue in this
    // box would otherwise see it switched off again.
    Object().SetActive(false);
    TellClosed();
}

void DialogBox::TellClosed() {
    // Quest and callback are both taken out before the call. What a callback sets by calling Show
    // therefore stays, and nobody is told twice.
    const Quest quest = std::exchange(quest_, nullptr);
    Guard([&] { std::exchange(onClosed_, nullptr)(quest); }, [] { return std::string("the end of a dialogue"); });
}

// --- What moves ---

void DialogBox::Change(Routine change) {
    change_.Stop();
    change_ = StartRoutine(std::move(change));
}

Routine DialogBox::Appear() {
    UpdateNames();
    ScaleTo(cloudObject->GetTransform(), 1, 0.2).Start();
    FadeTo(*cloudCanvas, 1, 0.2).Start();
    co_await SwitchPersons();
    co_await BringQuestItem();
}

Routine DialogBox::GoToNextLine() {
    // Whoever has yet to come in isn't seen saying the words of the one before.
    for (const Side side : Sides)
        if (Speaks(side) && !At(side).Object().IsSelfActive()) ScaleTo(text->GetTransform(), 0, 0.1).Unscaled().Start();
    co_await SwitchPersons();
    co_await SwapText();
    co_await BringQuestItem();
    co_await Seconds(0.4);  // until then nobody can have read the words
}

// One side after the other. When the speaker is a new one, the old words go at once.
Routine DialogBox::SwitchPersons() {
    UiUtils::SetLocalScaleX(tail, Speaks(Left) ? 1 : -1);
    // Whoever stays changes their look first, on both sides, so that the second loop only deals
    // with those who come or go.
    for (const Side side : Sides)
        if (!PersonIn(side).empty() && At(side).PersonId() == PersonIn(side))
            At(side).Change(EmotionIn(side), Speaks(side));
    for (const Side side : Sides) {
        PersonInfo& person = At(side);
        const std::string& who = PersonIn(side);
        const bool isOccupied = person.Object().IsSelfActive();
        // Somebody who leaves loses their id at once, but their object stays on for another 0.3
        // seconds. A press in between finds an empty id on an active side, and if the new line
        // wants nobody there the ids match although the side must still be emptied.
        if (person.PersonId() == who && !(who.empty() && isOccupied)) continue;
        if (isOccupied) {
            if (Speaks(who.empty() ? Left : side)) ScaleTo(text->GetTransform(), 0, 0.1).Unscaled().Start();
            person.SetName({}, 0);
            co_await person.Leave();
        }
        if (who.empty()) continue;
        co_await person.Enter(who, EmotionIn(side), Speaks(side));
        UpdateNames();
    }
    // This is for a speaker who stayed, since Change only sets the voice. One who has just come in
    // started it in Enter, and what has been started isn't played again.
    for (const Side side : Sides)
        if (Speaks(side)) At(side).PlayVoice();
}

Routine DialogBox::SwapText() {
    UpdateNames();
    ScaleTo(text->GetTransform(), 0, 0.1).Unscaled().Start();
    co_await Seconds(0.1);
    text->SetText(Translate(Format("Dialog/{0}", line_->id)));
    ScaleTo(text->GetTransform(), 1, 0.1).Unscaled().Start();
}

// A ribbon leaves less room.
void DialogBox::UpdateNames() {
    for (const Side side : Sides) {
        const std::string& person = PersonIn(side);
        At(side).SetName(person.empty() ? "" : Translate("person." + person + ".name"),
                         Speaks(side) ? nameSize_ : nameSize_ + 10);
    }
}

Routine DialogBox::BringQuestItem() {
    const Ref<Sprite> sprite = SpriteStore::GetSprite(line_->questItem);
    if (!quest_ || !sprite) co_return;
    co_await Seconds(0.2);
    const auto place = GameRegister::Get<QuestScene>().PlaceOnScreen(quest_->id);
    if (!place) co_return;
    Transform& icon = questItemIcon->GetTransform();
    Tweens::Get().Stop(icon);
    questItemIcon->Object().Parent()->SetActive(true);
    questItemIcon->SetSprite(sprite);
    // It starts at the quest's place and moves to the zero point of its parent, so the frame
    // stands still while the icon flies into it.
    icon.SetPosition(*place);
    icon.SetLocalScale(0.1f);
    LocalMoveTo(icon, {}, 0.75).With(EaseKind::OutBack).Start();
    ScaleTo(icon, 1, 0.75).OnComplete({this, [this] { questItemFX->SetActive(true); }}).Start();
}

}  // namespace hearth
