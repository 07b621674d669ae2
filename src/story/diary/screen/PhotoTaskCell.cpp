/*
 * Offers the first unlocked photo that is still unread as a cell on the main board, and hides the
 * cell when there is none. Rebuild picks the photo and keeps its key; a click later opens the
 * diary at that key, so the player gets the photo the cell last showed.
 */
#include "story/diary/screen/PhotoTaskCell.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "story/diary/screen/DiaryTabPanel.h"
#include "story/diary/screen/TasksBox.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PhotoTaskCell);

void PhotoTaskCell::Rebuild() {
    const DiaryService& diary = GameRegister::Get<DiaryService>();
    const std::vector<DiaryKey> photos = diary.GetUnlockedKeys();
    const auto unread = std::ranges::find_if_not(photos, [&](const DiaryKey& key) { return diary.IsRead(key); });
    const bool isShown =
        unread != photos.end() && GameSettings::IsVisibleMeta && GameRegister::Get<CurrentBoardContext>().IsMainBoard();
    Object().SetActive(isShown);
    if (!isShown) return;
    shown_ = *unread;
    photo->SetSprite(SpriteStore::GetSprite(shown_.Text()));
}

void PhotoTaskCell::OnClick() {
    MergeMenu& board = MergeMenu::Get();
    if (board.TasksPanel->IsTaskCompletion) return;
    Sounds::Get().Play("Click");
    // The key is copied into the callback, since another Rebuild may change shown_ before the
    // board is hidden. Photo and way back are set before ShowDiary opens the window.
    board.Hide({.onHidden = [photo = shown_] {
        TasksBox& diary = *Windows::Find<TasksBox>();
        diary.diaryTabPanel->OpenAt(photo);
        diary.SetReturnToMerge();
        diary.ShowDiary();
    }});
}

}  // namespace hearth
