#pragma once

#include "board/screen/BoardGuest.h"
#include "story/diary/rules/DiaryService.h"

namespace hearth {

class Image;

// Among the orders, while there is a photo in the diary that the player hasn't looked at: leads to that one, and
// afterwards back to the board.
class PhotoTaskCell : public BoardGuest {
    BOOST_DESCRIBE_CLASS(PhotoTaskCell, (BoardGuest), (OnClick, photo), (), ())

public:
    Ref<Image> photo;

    void Rebuild() override;
    void OnClick();

private:
    DiaryKey shown_;
};

}  // namespace hearth
