/*
 * Decides which language the game speaks and keeps one row with a toggle for each known language.
 * Init settles the language first, then brings the rows in line with the list, then marks the
 * current one. A tap goes through the row's toggle to Choose, which switches, saves and raises
 * Chosen. The order in rows_ stays that of the languages; SortRows moves only the objects on the
 * screen.
 */
#include "ui/settings/LanguagePanel.h"

#include <algorithm>

#include "core/GameSettings.h"
#include "core/pools/ObjectPool.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/system/Device.h"
#include "engine/system/Localization.h"
#include "engine/system/Preferences.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggleGroup.h"
#include "ui/settings/ToggleItem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LanguagePanel);

namespace {

constexpr const char* LanguageKey = "Language";
constexpr float Highest = 1500;  // what has no room then is scrolled to

}  // namespace

void LanguagePanel::Init() {
    ApplyStoredOrDevice();
    MatchRows();
    for (const Ref<ToggleItem>& row : rows_) {
        // Quietly, since marking the current row is not a choice and must not reach Choose.
        row->Toggle().SetOnQuietly(row->Key() == Localization::Get().Current());
        row->UpdateValue();
    }
}

void LanguagePanel::ApplyStoredOrDevice() {
    Localization& localization = Localization::Get();
    std::string language = Preferences::Get().Text(LanguageKey);
    // A stored language that the game doesn't know is treated like none at all.
    if (Trim(language).empty() || !localization.Knows(language)) {
        // Both ways to write Chinese are one language here.
        language = Replace(Replace(Device::Get().SystemLanguage(), "Traditional", ""), "Simplified", "");
        if (!localization.Knows(language)) language = GameSettings::DefaultLanguage;
        // The device's language is stored as well, so later calls find it here and no longer ask
        // the device.
        Preferences::Get().SetText(LanguageKey, language);
    }
    localization.SetCurrent(language);
}

void LanguagePanel::MatchRows() {
    const std::vector<std::string>& languages = Localization::Get().Languages();
    // Only the difference is returned to the pool or taken from it, always at the end, so the
    // remaining rows keep their index.
    while (rows_.size() > languages.size()) {
        pool_->ReturnObject(rows_.back()->Object());
        rows_.pop_back();
    }
    while (rows_.size() < languages.size()) {
        ToggleItem& row = pool_->Get<ToggleItem>(true, &toggleGroup_->Object());
        row.GetTransform().SetLocalScale(1);
        row.Toggle().SetGroup(toggleGroup_);
        // A row from the pool may have served before and still carry the handler of that time.
        row.Toggle().Switched.Clear();
        // The size before the row is added is its own index: the first row gets 0. The index is
        // kept and not the key, because the loop below may give the row another key later.
        row.Toggle().Switched.Add(this, [this, index = rows_.size()](bool isOn) {
            if (isOn) Choose(index);
        });
        rows_.emplace_back(&row);
    }
    for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i]->SetKey(languages[i]);
}

void LanguagePanel::Choose(std::size_t index) {
    Localization::Get().SetCurrent(rows_[index]->Key());
    Preferences::Get().SetText(LanguageKey, rows_[index]->Key());
    Preferences::Get().Save();
    for (const Ref<ToggleItem>& row : rows_) row->UpdateValue();
    // Raised last, so that listeners already find the new language current and saved.
    Chosen.Raise();
}

void LanguagePanel::SortRows() {
    // Sending each row to the end in turn restores the usual order, whatever an earlier call did.
    // With A, B, C and C current, the second loop then makes it C, A, B.
    for (const Ref<ToggleItem>& row : rows_) row->Object().SetLastSibling();
    for (const Ref<ToggleItem>& row : rows_)
        if (row->Key() == Localization::Get().Current()) row->Object().SetSiblingIndex(0);
    // The height of the content is read next and has to include the rows as they are now.
    RebuildLayout(scrollRect_->Content()->Object());
    const float hidden = scrollRect_->Content()->Height() - scrollRect_->Viewport().Height();
    // The panel grows by what doesn't fit, up to the limit: at a height of 1200 with 400 hidden it
    // would need 1600 and gets 1500.
    if (hidden > 0) Rect().SetSize({Rect().Width(), std::min(Rect().Height() + hidden, Highest)});
    scrollRect_->SetVerticalPlace(1);
}

}  // namespace hearth
