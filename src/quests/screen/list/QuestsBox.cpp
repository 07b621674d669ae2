#include "quests/screen/list/QuestsBox.h"

#include <algorithm>

#include "engine/content/ComponentType.h"
#include "engine/ui/LayoutController.h"
#include "quests/screen/list/QuestList.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestsBox);

void QuestsBox::Show() {
    list->CloseWindow = {this, [this](Action onClosed) { Close(std::move(onClosed)); }};
    Open();
    // No larger than its rows ask for, and no larger than the layout has it.
    if (fullHeight_ == 0) fullHeight_ = popupTransform_->Height();
    RebuildLayout(list->Object());
    const float missing = popupTransform_->Height() - view->Height();
    UiUtils::SetHeight(popupTransform_, std::min(fullHeight_, list->Rect().Height() + missing));
}

}  // namespace hearth
