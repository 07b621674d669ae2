/*
 * Drives the dialogue box through whole conversations and checks who is seen, what is said and how
 * often the opener is told of the end. Lines are linked by nextId, so showing one line starts a
 * chain that each accepted tap moves along. Most tests register their own short chains, while the
 * first reads the game's real content. Lines fade in and out over time, so the pauses between taps
 * decide whether a tap counts, and the tests vary them on purpose.
 */
#include "data/resources/ResourceManager.h"
#include "data/sync/ApplyConfiguration.h"
#include "server/core/Content.h"
#include "story/dialog/screen/DialogBox.h"
#include "story/dialog/screen/PersonInfo.h"
#include "tests/ui/TestShell.h"

namespace hearth {
namespace {

using Quest = Shared<QuestResource>;

struct DialogTest : testing::Test {
    TestShell shell;
    DialogBox& box = *Windows::Find<DialogBox>();
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    int closed = 0;

    bool IsOpen() const { return box.IsActiveAndEnabled(); }
    void Show(int line) {
        // Each way in shares the one counter, so a test that opens two dialogues counts the ends
        // of both.
        box.Show(nullptr, resources.GetDialog(line), [this](const Quest&) { ++closed; });
    }
    void TapNext() { shell.TapOn("DialogBox/All/Cloud/Next"); }
    void TapSkip() { shell.TapOn("DialogBox/All/Cloud/Skip"); }
    // Who is seen, with what is said: "KatyHappy GrandpaNormal: Dialog/1".
    std::string Seen() const {
        std::string seen;
        // Left comes before right, and a person who is inactive or still fading gives "-". The "!"
        // marks the one whose ribbon is fully shown, which is the speaker.
        for (const Ref<PersonInfo>& person : {box.leftPerson, box.rightPerson}) {
            const bool isSeen = person->IsActiveAndEnabled() && person->image->Alpha() > 0.99f;
            seen += isSeen ? person->image->GetSprite()->Name() : "-";
            if (person->ribbon->Alpha() > 0.99f) seen += "!";
            seen += " ";
        }
        // The words count as seen only at their full size. While they are still growing or
        // shrinking this gives "(no words)", even if the text is already set.
        return seen + (box.text->GetTransform().LocalScale().x > 0.99f ? box.text->GetText() : "(no words)");
    }
};

// As the player reads them, with a finger.
TEST_F(DialogTest, EveryDialogueOfTheGameIsReadInBothLanguages) {
    const server::Content content(ContentFolder() / "server");
    ApplyConfiguration(content.Configs());
    std::set<int> later;
    // A line that another one names as its next is inside a dialogue, so only the ids missing from
    // this set are starting points.
    for (const DialogConfigRecord& line : *content.Configs().dialogs) later.insert(line.nextId);
    Localization& texts = Localization::Get();
    std::size_t read = 0;
    for (const char* language : {"English", "Russian"}) {
        texts.SetCurrent(language);
        for (const DialogConfigRecord& first : *content.Configs().dialogs) {
            if (later.contains(first.id)) continue;
            Show(first.id);
            // The chain is followed in the data side by side with the taps on the screen, so a box
            // that skips or repeats a line fails at that line. The 1.5 s let the line come in
            // fully before it is compared.
            for (int line = first.id; line != 0; line = resources.GetDialog(line)->nextId, ++read) {
                SCOPED_TRACE(std::string(language) + " " + std::to_string(line));
                shell.Run(1.5);
                ASSERT_TRUE(IsOpen());
                const std::string term = "Dialog/" + std::to_string(line);
                ASSERT_TRUE(texts.Has(term, language));
                EXPECT_EQ(box.text->GetText(), texts.Translate(term));
                const DialogResource& row = *resources.GetDialog(line);
                const PersonInfo& speaker = row.orator == 1 ? *box.leftPerson : *box.rightPerson;
                EXPECT_TRUE(speaker.image->GetSprite());
                EXPECT_EQ(speaker.image->GetColor(), White);
                EXPECT_EQ(speaker.ribbon->Alpha(), 1);
                EXPECT_EQ(speaker.nameLabel->GetText(), texts.Translate("person." + speaker.PersonId() + ".name"));
                TapNext();
            }
            shell.Run(1);
            ASSERT_FALSE(IsOpen());
        }
    }
    // Each line must be read once in each language. The sum would be too small if some line were
    // reachable from no start, as in a ring, and too large if two dialogues ran into the same
    // line.
    EXPECT_EQ(read, 2 * content.Configs().dialogs->size());
}

// However fast somebody reads, the last line is the one that stays.
TEST_F(DialogTest, NextIsNeverBlocked) {
    resources.RegisterDialogs({
        {.id = 1, .nextId = 2, .person1 = "Katy", .person2 = "Grandpa", .orator = 1},
        {.id = 2, .nextId = 3, .person1 = "Katy", .person2 = "Emmy", .emotion = "Happy", .orator = 2},
        {.id = 3, .nextId = 4, .person1 = "Katy", .emotion = "sad", .orator = 1},
        {.id = 4, .nextId = 5, .person1 = "Rita", .person2 = "Emmy", .emotion2 = "no such", .orator = 2},
        {.id = 5, .person1 = "Rita", .person2 = "Tommy", .emotion = "Angry", .orator = 1},
    });
    const std::string seen[] = {"KatyNormal! GrandpaNormal Dialog/1", "KatyHappy EmmyNormal! Dialog/2",
                                "KatySad! - Dialog/3", "RitaNormal EmmyNormal! Dialog/4",
                                "RitaAngry! TommyNormal Dialog/5"};
    // The pauses reach from no time at all, through the middle of a change, to a line that has
    // settled. After n presses line n + 1 must be there, whatever the pause was.
    for (const double pause : {0.0, 0.1, 0.35, 2.0}) {
        for (int presses = 0; presses < 5; ++presses) {
            SCOPED_TRACE(Format("{0} presses, {1} s apart", presses, pause));
            Show(1);
            for (int i = 0; i < presses; ++i) {
                shell.Run(pause);
                box.OnNextClick();
            }
            shell.Run(2);
            EXPECT_EQ(Seen(), seen[presses]);
            closed = 0;
            // More clicks than there are lines left: after 4 presses one click ends the dialogue
            // and three come too late. The end must still be told just once.
            for (int i = presses; i < 8; ++i) box.OnNextClick();
            shell.Run(2);
            EXPECT_EQ(closed, 1);
            EXPECT_FALSE(IsOpen());
        }
    }
}

// But not one that was meant for what was there before.
TEST_F(DialogTest, ATapOnTheWordsBringsTheNextLine) {
    resources.RegisterDialogs(
        {{.id = 1, .nextId = 2, .person1 = "Katy", .orator = 1}, {.id = 2, .person1 = "Katy", .orator = 1}});
    const auto tapWords = [&] { shell.TapOn("DialogBox/All/Cloud/Line"); };
    Show(1);
    // After 0.15 s the first line isn't fully there, so a tap on the words is dropped. The Next
    // button in the test above has no such wait.
    shell.Run(0.15);
    tapWords();
    shell.Run(1);
    EXPECT_EQ(Seen(), "KatyNormal! - Dialog/1");
    // Three quick taps move on by one line only. If each of them counted, the second would already
    // have ended this dialogue of two lines.
    for (int i = 0; i < 3; ++i) {
        tapWords();
        shell.Run(0.1);
    }
    shell.Run(1);
    EXPECT_EQ(Seen(), "KatyNormal! - Dialog/2") << "a line that nobody has read is gone";
    tapWords();
    shell.Run(1);
    EXPECT_EQ(closed, 1);
}

// Whoever taps before both have come in.
TEST_F(DialogTest, NobodySaysTheWordsOfAnother) {
    resources.RegisterDialogs({{.id = 1, .nextId = 2, .person1 = "Katy", .person2 = "Grandpa", .orator = 1},
                               {.id = 2, .person1 = "Katy", .person2 = "Grandpa", .orator = 2}});
    Show(1);
    shell.Run(0.1);
    box.OnNextClick();
    // The speaker changes from left to right before the right one has come in. Until he has, the
    // words stay shrunk to nearly nothing, so they can't be taken for Katy's.
    shell.Run(0.15);
    EXPECT_EQ(box.rightPerson->PersonId(), "Grandpa");
    EXPECT_LT(box.text->GetTransform().LocalScale().x, 0.1f);
    shell.Run(1);
    EXPECT_EQ(Seen(), "KatyNormal GrandpaNormal! Dialog/2");
}

TEST_F(DialogTest, WhoeverOpenedItHearsOfTheEndOnce) {
    // Three ways for a chain to go on: to a real line, to -1, which ends it as a missing nextId
    // does, and to 99, which nobody registered.
    resources.RegisterDialogs({{.id = 1, .nextId = 2, .person1 = "Katy", .orator = 1},
                               {.id = 2, .nextId = -1, .person1 = "Katy", .orator = 1},
                               {.id = 3, .nextId = 99, .person1 = "Emmy", .orator = 1}});
    struct {
        const char* what;
        std::function<void()> end;
        int closed;
        bool staysOpen;
    } const cases[] = {
        {"read to the end", [&] { TapNext(), shell.Run(1), TapNext(); }, 1, false},
        {"skipped twice", [&] { TapSkip(), shell.Run(0.1), TapSkip(); }, 1, false},
        {"skipped, and then the next line", [&] { TapSkip(), shell.Run(0.4), box.OnNextClick(); }, 1, false},
        {"by force", [&] { box.CloseWindow(true); }, 0, false},
        {"by force while it closes", [&] { TapSkip(), box.CloseWindow(true); }, 0, false},
        {"another one", [&] { Show(3); }, 1, true},
        {"another one while it closes", [&] { TapSkip(), shell.Run(0.4), Show(3); }, 1, true},
        {"an unknown line", [&] { box.ShowById(98); }, 0, true},
        {"with the whole menu away meanwhile",
         [&] {
             // The menu goes away in the middle of closing, and the opener must hear of it by then
             // and not when the menu comes back. It is made active again because the later cases
             // need it.
             TapSkip(), shell.menu->Hide(), shell.Run(1);
             EXPECT_EQ(closed, 1);
             shell.menu->Object().SetActive(true);
         },
         1, false},
    };
    for (const auto& [what, end, count, staysOpen] : cases) {
        SCOPED_TRACE(what);
        Show(1);
        shell.Run(1);
        // Set to 0 only now, so that nothing from the case before is counted in this one.
        closed = 0;
        end();
        shell.Run(2);
        EXPECT_EQ(closed, count);
        EXPECT_EQ(IsOpen(), staysOpen);
        // Clears away what a case left open. It adds nothing to the count, as the cases by force
        // show.
        box.CloseWindow(true);
        shell.Run(1);
    }
    // A line that is missing is an empty one.
    Show(3);
    shell.Run(1), TapNext(), shell.Run(1);
    EXPECT_EQ(Seen(), "- - Dialog/99");
}

TEST_F(DialogTest, OneDialogueMayFollowTheOther) {
    resources.RegisterDialogs({{.id = 1, .nextId = 2, .person1 = "Katy"}, {.id = 2, .person1 = "Emmy"}});
    std::string story;
    const auto end = [&](const Quest& quest) { story += "end of 2, quest " + std::to_string(quest->id); };
    const auto quest = MakeShared<QuestResource>(QuestConfigRecord{{.id = 7}});
    box.Show(
        nullptr, resources.GetDialog(1),
        [&](const Quest&) {
            story += "end of 1, ";
            box.Show(quest, resources.GetDialog(2), end);
        },
        [](const DialogResource& line) { return line.id == 1; });
    shell.Run(1), TapNext(), shell.Run(2);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(box.text->GetText(), "Dialog/2");
    TapNext(), shell.Run(2);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(story, "end of 1, end of 2, quest 7");
}

}  // namespace
}  // namespace hearth
