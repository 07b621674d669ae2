/*
 * Opens the photo album of the diary from the board and from elsewhere, and checks which photo is
 * shown, where the way back leads and when the arrows and flying rewards are visible. The window
 * helper builds on the board shell and writes the diary records itself, so a test calls it again
 * to play the part of the server's answer. Most steps need a run of the shell before the result
 * can be seen.
 */
#include "core/GameSettings.h"
#include "story/diary/rules/DiaryService.h"
#include "story/diary/screen/DiaryTabPanel.h"
#include "story/diary/screen/TasksBox.h"
#include "tests/board/screen/BoardShell.h"

namespace hearth {
namespace {

struct DiaryWindow : BoardShell {
    DiaryWindow() : BoardShell("TOOLS_1") {
        GameSettings::IsVisibleMeta = true;
        // Starts with the newer photo unread, so the board has a new photo to offer. The 2 s let
        // it appear before a test taps on it.
        SetRead(false);
        Run(2);
    }
    // The newer of two photos. There is no server here that could be told.
    void SetRead(bool isRead) {
        DiaryService& diary = GameRegister::Get<DiaryService>();
        diary.SetDiaryResources({{.targetId = 1001}, {.targetId = 1002, .awardStr = "CREDITS:2"}});
        diary.SetDiary(std::vector<DiaryRecordStructure>{{DiaryEvent::quest_complete, 1001, 50, 55},
                                                         {DiaryEvent::quest_complete, 1002, 60, isRead ? 70 : 0}});
    }
    std::string Photo() const { return box.diaryTabPanel->mainPhoto->GetSprite()->Name(); }
    TasksBox& box = *Windows::Find<TasksBox>();
};

TEST(DiaryWindow, ANewPhotoLeadsFromTheBoardAndBackToIt) {
    DiaryWindow game;
    game.TapOn("NewPhoto");
    // The tap has opened the album, and this is the answer that the photo was read and paid for.
    game.SetRead(true);
    game.Run(2);
    EXPECT_TRUE(game.box.diaryTabPanel->IsActiveAndEnabled());
    EXPECT_EQ(game.Photo(), "quest_completed_1002");
    EXPECT_FALSE(Windows::IsOpen<MergeMenu>());
    game.Back();
    game.Run(2);
    EXPECT_TRUE(Windows::IsOpen<MergeMenu>());

    // The board is put away first, so this time the album is opened without coming from it.
    game.window.Hide();
    game.Run(2);
    // One step to the left goes from the newer photo, 1002, to the older one, 1001. The album must
    // remember that choice when it is shown again.
    game.box.diaryTabPanel->OnClickLeft();
    game.box.ShowDiary();
    game.Run(2);
    EXPECT_EQ(game.Photo(), "quest_completed_1001") << "the one that was seen last";
    game.Back();
    game.Run(2);
    EXPECT_FALSE(Windows::IsOpen<MergeMenu>()) << "only whoever came from there goes back";
}

// Until its award has arrived no other photo can be chosen.
TEST(DiaryWindow, TheArrowsSleepWhileAPhotoPays) {
    DiaryWindow game;
    DiaryService& diary = GameRegister::Get<DiaryService>();
    // Here the older photo is the one with an award and, with a read date of 0, the one still to
    // be paid.
    diary.SetDiaryResources({{.targetId = 1001, .awardStr = "CREDITS:2"}, {.targetId = 1002}});
    const auto setDiary = [&](int readDate) {
        diary.SetDiary(std::vector<DiaryRecordStructure>{{DiaryEvent::quest_complete, 1001, 50, readDate},
                                                         {DiaryEvent::quest_complete, 1002, 60, 70}});
    };
    setDiary(0);
    DiaryTabPanel& album = *game.box.diaryTabPanel;
    game.box.ShowDiary();
    int awake = 0, asleep = 0;
    // Looks every 0.1 s for 10 s. At each look the right arrow must be awake exactly when nothing
    // is being paid.
    for (int moment = 0; moment < 100; ++moment) {
        game.Run(0.1);
        if (!album.IsActiveAndEnabled()) continue;
        EXPECT_NE(album.arrowActiveRight->IsActive(), album.ContentAnimating()) << moment;
        ++(album.ContentAnimating() ? asleep : awake);
    }
    // Without these two the loop would also pass if the album never opened or never paid.
    EXPECT_GT(awake, 0);
    EXPECT_GT(asleep, 0);
}

TEST(DiaryWindow, WhateverAPhotoGivesIsSeenToFly) {
    DiaryWindow game;
    game.SetRead(true);
    game.box.ShowDiary();
    game.Run(1);
    // Credits and stars fly without the picture of the reward, while energy, experience and items
    // use it. It must be there after 0.5 s and gone after 1.5 s.
    for (const auto& [kind, isPicture] :
         {std::pair(AssetKind::CREDITS, false), std::pair(AssetKind::STARS, false), std::pair(AssetKind::ENERGY, true),
          std::pair(AssetKind::EXPERIENCE, true), std::pair(AssetKind::ITEM, true)}) {
        SCOPED_TRACE(EnumName(kind));
        game.box.FlyRewards(kind, *game.box.diaryTabPanel->mainPhoto);
        game.Run(0.5);
        EXPECT_EQ(game.box.tweenReward->IsActiveAndEnabled(), isPicture);
        game.Run(1);
        EXPECT_FALSE(game.box.tweenReward->IsActiveAndEnabled());
    }
}

}  // namespace
}  // namespace hearth
