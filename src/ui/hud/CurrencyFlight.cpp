/*
 * Splits an amount into at most eleven pictures and sends them out one after another. Start asks
 * SharesOf for the shares and calls Send for each, which scatters a picture, waits for its turn
 * and hands it to FlyCurrency. Landings are reported through callbacks driven by timers, so the
 * counting goes on even if no picture could be spawned.
 */
#include "ui/hud/CurrencyFlight.h"

#include <algorithm>
#include <cmath>

#include "core/EasingMath.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/random/RandomUtils.h"
#include "data/resources/AssetKinds.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/record/Enum.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"

namespace hearth {

namespace {

constexpr int MostPictures = 11;
// FirstAfter is longer than ScatterSeconds, so a picture has come to rest before its flight begins
// to move it.
constexpr double Interval = 0.1, ScatterSeconds = 0.4, FlightSeconds = 0.5, FirstAfter = 0.5;
constexpr float ScatterWidth = 120;

// How much of the amount each picture carries. The last of eleven carries what is left, which may be less than nothing.
std::vector<int> SharesOf(int amount) {
    std::vector<int> shares;
    const int count = std::abs(amount);
    // Rounded up from eleven on: 25 gives ten shares of 3 and a last one of -5, while 20 gives ten
    // shares of 2 and nothing for an eleventh, which is dropped. Smaller amounts go in ones, so 4
    // makes four pictures and 0 makes none.
    const int share = count < MostPictures ? (amount < 0 ? -1 : 1)
                                           : static_cast<int>(std::ceil(static_cast<double>(amount) / MostPictures));
    int left = amount;
    for (int i = 0; i < std::min(count, MostPictures); ++i) {
        shares.push_back(i == MostPictures - 1 ? left : share);
        if (shares.back() == 0) {
            shares.pop_back();
            break;
        }
        left -= share;
    }
    return shares;
}

// One picture, from its birth to its landing. The landing counts also when there is no picture to be seen.
void Send(const AssetKindInfo& kind, Vector3 start, double after, const std::function<Vector3()>& target,
          const Action& onLanded) {
    // The flight starts from this same point, so it joins the scattering without a jump.
    const Vector3 scatter{start.x + ScatterWidth * RandomUtils::nextSignedUnit(),
                          start.y + ScatterWidth * RandomUtils::nextSignedUnit()};
    const Ref<Hud> hud = GameRegister::Get<AppMenu>().Hud;
    SceneObject* canvas = hud ? hud->Object().Parent() : nullptr;
    const Ref<SceneObject> picture =
        canvas ? GuiConfigsInfo::Instance().Vfx.Spawn(kind.flight, {start.x, start.y}, *canvas) : nullptr;
    if (picture) {
        Transform& transform = picture->GetTransform();
        transform.SetLocalScale(0);
        MoveTo(transform, scatter, ScatterSeconds).Start();
        ScaleTo(transform, 1, ScatterSeconds).With(EaseKind::OutBack).Start();
    }
    const Action land = [picture, sound = kind.landingSound, onLanded] {
        Sounds::Get().Play(sound);
        if (picture) picture->Get<PooledObject>()->Return();
        onLanded.CallIfAlive();
    };
    Wait::ForSeconds(after, [picture, scatter, target, land] {
        // Without a picture the same time passes, so the share lands when it would have landed
        // anyway.
        if (picture)
            CurrencyFlight::FlyCurrency(*picture, scatter, target(), FlightSeconds, land);
        else
            Wait::ForSeconds(FlightSeconds, land);
    });
}

}  // namespace

bool CurrencyFlight::Start() const {
    const AssetKindInfo info = InfoOf(kind);
    // onFinish isn't called in this case; the caller has to go on by itself when it gets false.
    if (info.flight.empty()) return false;
    double after = FirstAfter;
    for (const int share : SharesOf(amount)) {
        // The callback is copied into each landing, which may come after this object is gone.
        Send(info, start, after, target, [onLanded = onLanded, share] { onLanded.CallIfAlive(share); });
        after += Interval;
    }
    // By now `after` is one interval past the last departure. Three pictures leave at 0.5, 0.6 and
    // 0.7 seconds, the last lands at 1.2, and this fires at 1.3.
    Wait::ForSeconds(after + FlightSeconds, onFinish);
    return true;
}

void CurrencyFlight::SendPictures(AssetKind kind, Vector3 start, int count, double firstAfter,
                                  const std::function<Vector3()>& target) {
    for (int i = 0; i < count; ++i) Send(InfoOf(kind), start, firstAfter + Interval * i, target, nullptr);
}

void CurrencyFlight::PlayDropSound(AssetKind kind) {
    const std::string_view name = EnumName(kind);
    if (name.empty()) return;  // a server newer than this game may give such
    // EXPERIENCE becomes "ExperienceDrop".
    Sounds::Get().Play(name.front() + LowerCase(name.substr(1)) + "Drop");
}

void CurrencyFlight::FlyCurrency(SceneObject& moved, Vector3 start, Vector3 end, double duration, Action onArrive) {
    Transform& transform = moved.GetTransform();
    // The longer axis gets the late curve and the shorter one the even curve, which bends the
    // path.
    const bool isSteep = std::abs(end.y - start.y) >= std::abs(end.x - start.x);
    const auto middle = [] { return Screen::Get().Size() * 0.5f; };  // from which places count on the way
    Progress(transform, duration,
             [&transform, start, end, isSteep, middle, before = middle()](float time) {
                 const float even = EasingMath::EaseInOutSine(time);
                 // This curve first dips below zero; the clamp keeps the picture from backing away
                 // from its start.
                 const float late = std::clamp(EasingMath::EaseInBack(time), 0.0f, 1.0f);
                 const Vector2 place{Lerp(start.x, end.x, isSteep ? even : late),
                                     Lerp(start.y, end.y, isSteep ? late : even)};
                 // Places move along with the middle of the screen: if it grows by 200 pixels in
                 // width during the flight, the picture shifts by 100.
                 transform.SetPosition(place - before + middle());
             })
        .With(EaseKind::Linear)
        .OnComplete(std::move(onArrive))
        .Start();
}

}  // namespace hearth
