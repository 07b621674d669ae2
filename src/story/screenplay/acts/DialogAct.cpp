/*
 * Shows a dialog and holds the screenplay until it is closed. The constructor reads the row and
 * throws when it can't make out the lines, while the automatic modes leave the first line open
 * until Execute asks the context's quest for it. Then the presenter gets the line, the people
 * turn, the camera moves unless the row forbids it, and the act waits for the flag which the
 * closing callback sets.
 */
#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Error.h"
#include "location/scene/SceneObjectsContainer.h"
#include "story/dialog/rules/DialogPresenter.h"
#include "story/dialog/rules/QuestStory.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "story/screenplay/acts/ScreenplayCamera.h"

namespace hearth {

namespace {

constexpr float AboveTheWords = 0.27f;

// What is said: "100100" with all that follows, "100100..100102" up to that line, or what belongs to the quest for
// which the screenplay is played: "AUTO COMPLETE" when it is done, "AUTO APPEAR" when it is new.
class DialogAct final : public WaitingScreenplayAct {
public:
    explicit DialogAct(const ScreenplayActResource& row) : WaitingScreenplayAct(row) {
        // Has to come first: without named subjects the characters are taken from the lines it
        // finds.
        ReadLines(Trim(row.actParams));
        const std::string_view subjects = Trim(row.subjects);
        characters_ = subjects.empty() || EqualsIgnoreCase(subjects, "AUTO")
                          ? QuestStory::CharactersOfDialogs(firstLine_, lastLine_)
                          : ActText::ParseCharacters(subjects);
    }

    Routine Execute(IScreenplayContext& context) override {
        const QuestStory::Line line = FindFirstLine(context);
        if (!line) {
            Warn(context, "Failed to automatically assign auto dialog start line using '" + Row.actParams + "'");
            co_return;
        }
        // Shared by the callback and the wait. If the dialog is closed while the camera still
        // moves, the flag keeps that and the wait ends at once.
        const auto isClosed = std::make_shared<bool>(false);
        Callback<bool(const DialogResource&)> isLast;
        // Left empty without a last line, so that the dialog goes on to the end of its chain.
        if (lastLine_ > 0) isLast = [last = lastLine_](const DialogResource& shown) { return shown.id == last; };
        context.DialogPresenter().Show(context.Quest(), line, [isClosed](const auto&) { *isClosed = true; }, isLast);
        TurnToEachOther(context);
        if (!Has(ActFlags::NoFocus)) co_await FocusBetween(context, characters_, true, AboveTheWords);
        co_await Until([isClosed] { return *isClosed; });
    }

private:
    enum class DialogMode { Explicit, QuestComplete, QuestAppear };

    void ReadLines(std::string_view text) {
        const auto endsWith = [&](std::string_view end) {
            // The length is compared first, as the subtraction would wrap round for a text shorter
            // than the ending: "AUTO" has 4 letters, "APPEAR" has 6.
            return text.size() >= end.size() && EqualsIgnoreCase(text.substr(text.size() - end.size()), end);
        };
        if (EqualsIgnoreCase(text.substr(0, 4), "AUTO")) {
            if (!endsWith("COMPLETE") && !endsWith("APPEAR"))
                throw ArgumentError("Invalid auto dialog id mode: '" + std::string(text) + "'");
            mode_ = endsWith("COMPLETE") ? DialogMode::QuestComplete : DialogMode::QuestAppear;
            return;
        }
        // "100100..100102" becomes "100100,100102" and so two ids; the first is looked up, the
        // second kept as a number for isLast. A third would not be read.
        const std::vector<std::string> ids = ActText::Words(Replace(text, "..", ","));
        if (ids.empty())
            throw ArgumentError("Should have at least one dialog line id, actParam: '" + std::string(text) + "'");
        firstLine_ = GameRegister::Get<ResourceManager>().GetDialog(ParseInt(ids[0]).value_or(0));
        if (!firstLine_) throw ArgumentError("Invalid dialog line id " + ids[0]);
        if (ids.size() == 1) return;
        // What is no number becomes 0, which would mean the end of the chain, so it is refused.
        lastLine_ = ParseInt(ids[1]).value_or(0);
        if (lastLine_ <= 0) throw ArgumentError("Invalid dialog line id " + ids[1]);
    }

    QuestStory::Line FindFirstLine(const IScreenplayContext& context) const {
        if (mode_ == DialogMode::Explicit) return firstLine_;
        // No quest, no line; Execute then warns and ends.
        if (!context.Quest()) return nullptr;
        return mode_ == DialogMode::QuestComplete ? QuestStory::GetCompleteDialog(*context.Quest())
                                                  : QuestStory::GetAppearDialog(*context.Quest());
    }

    void TurnToEachOther(const IScreenplayContext& context) const {
        // Stays empty under NoRotate or without a quest, and is handed to everybody all the same.
        SceneObjectsContainer::Place middle;
        if (!Has(ActFlags::NoRotate) && context.Quest())
            middle = context.SceneObjects()->GetQuestFocusPoint(context.Quest()->id, characters_, false);
        for (const CharacterId id : characters_) {
            if (const auto character = context.TryGetCharacter(id))
                character->SetLookAtFromScreenplay(middle);
            else
                Warn(context, Format("Character {0} not resolved! Skipping it.", EnumName(id)));
        }
    }

    DialogMode mode_ = DialogMode::Explicit;
    QuestStory::Line firstLine_;
    int lastLine_ = 0;  // 0: the end of the chain
    std::vector<CharacterId> characters_;
};

}  // namespace

IMPLEMENT_ACT(Dialog, DialogAct)

}  // namespace hearth
