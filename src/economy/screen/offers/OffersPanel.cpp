/*
 * Keeps a column of pooled buttons in step with the active offers and scrolls it. Refresh runs
 * about once a second, and also when OffersChanged fires. It makes new buttons only when the keys
 * have changed, but rewrites the clocks each time. keys_ and buttons_ are filled together, so an
 * index means the same offer in both.
 */
#include "economy/screen/offers/OffersPanel.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "core/time/DurationFormatter.h"
#include "data/model/ServerClock.h"
#include "economy/rules/OfferService.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(OffersPanel);

namespace {

constexpr float StepLength = 250;

}  // namespace

void OffersPanel::OnFirstActive() {
    GameRegister::Get<OfferService>().OffersChanged.Add(this, &OffersPanel::Refresh);
    scroll->Scrolled.Add({this, [this](Vector2) { UpdateScrollButtons(); }});
}

void OffersPanel::OnFrame() {
    // Starts at zero, so the first frame refreshes at once.
    untilRefresh_ -= Clock::Get().Step();
    if (untilRefresh_ <= 0) Refresh();
}

void OffersPanel::Refresh() {
    untilRefresh_ = 1;
    const std::vector<OfferData> offers = GameRegister::Get<OfferService>().ActiveOffers();
    // The order counts too: a, b turned into b, a makes all buttons anew.
    if (!std::ranges::equal(offers, keys_, {}, &OfferData::key)) {
        pool->ReturnAll();
        keys_.clear();
        buttons_.clear();
        for (const OfferData& offer : offers) AddButton(offer.key, offer.iconKey + "Mini");
        RebuildLayout(Object());
    }
    for (std::size_t i = 0; i < offers.size(); ++i) {
        Text& clock = *buttons_[i]->Label;
        clock.Object().Parent()->SetActive(offers[i].HasEnd());
        clock.SetText(
            DurationFormatter::FormatDaysClock(offers[i].expiryTime - GameRegister::Get<ServerClock>().Now()));
    }
    UpdateScrollButtons();
}

void OffersPanel::AddButton(const std::string& key, const std::string& icon) {
    CommonCell& button = pool->Get<CommonCell>(true, container.Get());
    button.Icon->SetSprite(SpriteStore::GetSprite(icon));
    // The key is captured by value, since the listener outlives this call.
    button.SetListener([key] {
        Sounds::Get().Play("Click");
        Windows::Find<BankMenu>()->ShowOffer(key);
    });
    keys_.push_back(key);
    buttons_.push_back(&button);
}

void OffersPanel::UpdateScrollButtons() {
    const bool canScroll = container->Rect().Height() > scroll->Viewport().Height() + 1;
    scroll->SetEnabled(canScroll);
    // Place 1 is the top and 0 the bottom. The small margins hide an arrow when the end is all but
    // reached.
    btnUp->Object().SetActive(canScroll && scroll->Place().y < 0.99f);
    btnDown->Object().SetActive(canScroll && scroll->Place().y > 0.01f);
}

void OffersPanel::ScrollBy(int direction) {
    Sounds::Get().Play("Click");
    const float room = container->Rect().Height() - scroll->Viewport().Height();
    // Also keeps the division below from a zero.
    if (room <= 0) return;
    Tweens::Get().Stop(*scroll);
    // The place is a share of the room. With a room of 1000 a step is 250 / 1000 = 0.25, so from
    // 0.9 upwards it would be 1.15 and is cut to 1.
    const float place = scroll->Place().y + static_cast<float>(direction) * StepLength / room;
    ScrollYTo(*scroll, std::clamp(place, 0.0f, 1.0f), 0.2).Start();
}

}  // namespace hearth
