/*
 * Scrolls through many rows with a small ring of cells. Set-up makes the content as tall as the
 * whole list and creates the cells once; each scroll then works out the first row in view and
 * refills only cells whose row changed. Nothing is set up without a view, a cell and at least one
 * row, which Fill relies on for its modulo.
 */
#include "engine/ui/sample/PooledList.h"

#include <cmath>

#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace hearth {

IMPLEMENT_RECORD(PooledList::Row)
HEARTHFOLD_COMPONENT(PooledList);

void PooledList::OnFirstActive() {
    if (!view_ || !cell_ || rows_.empty()) return;
    const float height = cell_->Rect().Height();
    RectTransform& content = *view_->Content();
    content.SetSizeDelta({content.SizeDelta().x, height * static_cast<float>(count_)});
    // One more than fit, for the row cut at both ends: a view of 250 with cells of 100 takes 3 + 1
    // = 4.
    const int seen = static_cast<int>(std::ceil(view_->Viewport().Height() / height)) + 1;
    for (int i = 0; i < seen; ++i) cells_.emplace_back(&Instantiate(*cell_, &content.Object()));
    shown_.assign(cells_.size(), -1);
    view_->SetPlace({0, 1});
    view_->Scrolled.Add(this, [this](Vector2) { Show(); });
    Show();
}

void PooledList::Show() {
    const RectTransform& content = *view_->Content();
    const float height = cell_->Rect().Height();
    const float hidden = content.Height() - view_->Viewport().Height();
    const int first = std::max(static_cast<int>((1 - view_->Place().y) * hidden / height), 0);
    const int seen = static_cast<int>(cells_.size());
    for (int index = first; index < first + seen; ++index) {
        // With 4 cells, moving from row 0 to row 1 changes only slot 0, from row 0 to row 4.
        const auto slot = static_cast<std::size_t>(index % seen);
        if (shown_[slot] == index) continue;
        shown_[slot] = index;
        cells_[slot]->SetActive(index < count_);
        if (index < count_) Fill(*cells_[slot], index);
    }
}

void PooledList::Fill(SceneObject& cell, int index) {
    const Row& row = rows_[static_cast<std::size_t>(index) % rows_.size()];
    cell.Rect().SetAnchoredPosition({0, -cell.Rect().Height() * static_cast<float>(index)});
    cell.Find("Picture")->Get<Image>()->SetSprite(row.picture);
    cell.Find("English")->Get<Text>()->SetText(row.english);
    cell.Find("Russian")->Get<Text>()->SetText(row.russian);
    cell.Find("Price/Label")->Get<Text>()->SetText(std::to_string(row.price));
}

}  // namespace hearth
