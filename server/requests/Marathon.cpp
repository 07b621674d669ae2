/*
 * Runs a player's gift marathon, a row of award steps to be taken in order before a set time.
 * Begin starts the next one when the pause after the last is over, and a step is taken by a
 * purchase: as a shop product, or by payment key when it has one. The marathon stays in the
 * profile after its end, while marathonStep on the account counts the steps taken. ShowSteps
 * derives visibleSteps from both, so it must run again when either changes.
 */
#include "server/requests/Marathon.h"

#include <algorithm>
#include <limits>

#include "protocol/message/ShopMessages.h"
#include "server/core/Awards.h"
#include "server/requests/Requests.h"

namespace hearth::server {

namespace {

// Whoever tapped at the last moment, or watched a video meanwhile, still gets the present.
constexpr int SecondsToComeLate = 300;

// Finds a marathon by whichever member is passed as field, here its id or its name. The pointer
// leads into the content's own list; null means no match.
template <class Value, class Field>
const Marathon* RulesOf(const Content& content, const Value& value, Field field) {
    const std::vector<Marathon>& all = content.Rules().marathons;
    const auto found = std::ranges::find(all, value, field);
    return found == all.end() ? nullptr : &*found;
}

const GiftMarathonConfigRecord* ConfigOf(const Content& content, int id) {
    const auto& all = *content.Configs().giftMarathons;
    const auto found = std::ranges::find(all, id, &GiftMarathonConfigRecord::id);
    return found == all.end() ? nullptr : &*found;
}

// The end itself is outside: with an expiryTime of 1000 it runs at 999 but not at 1000, and with
// 300 seconds to come late it lasts through 1299. True also promises a marathon with a front step,
// which callers then read unchecked.
bool IsRunning(Session& session, int secondsAfterEnd = 0) {
    const Shared<GiftMarathonStructure>& marathon = session.Profile().giftMarathon;
    return marathon && session.now < marathon->expiryTime + secondsAfterEnd && !marathon->visibleSteps.empty();
}

// Needs a marathon in the profile. With 2 steps taken, 6 in the rules and 3 to show, indexes 2 to
// 4 appear as steps 3 to 5. After the last step, or without rules or config, the list stays empty
// and the marathon counts as not running.
void ShowSteps(Session& session) {
    GiftMarathonStructure& marathon = *session.Profile().giftMarathon;
    const Marathon* const rules = RulesOf(session.content, marathon.id, &Marathon::id);
    const GiftMarathonConfigRecord* const config = ConfigOf(session.content, marathon.id);
    marathon.visibleSteps.clear();
    if (!rules || !config) return;
    for (int step = session.account.marathonStep;
         step < std::ssize(rules->steps) && std::ssize(marathon.visibleSteps) < config->visibleSteps; ++step) {
        const MarathonStep& row = rules->steps[static_cast<std::size_t>(step)];
        marathon.visibleSteps.push_back({.step = step + 1,
                                         .stepType = row.stepType,
                                         .awards = session.content.Awards(row.awards),
                                         .paymentId = row.paymentId,
                                         .purchaseId = row.forAd ? "marathon.step.ads" : "marathon.step"});
    }
}

// The marathon that comes after the player's last one; none when there is none for this level, or none for anybody.
const Marathon* FindNext(Session& session) {
    const Content& content = session.content;
    const int first = content.Parameter(NamedParameters::FirstGiftMarathonId);
    if (first == NamedParameters::FirstGiftMarathonId.otherwise) return nullptr;
    const Shared<GiftMarathonStructure>& last = session.Profile().giftMarathon;
    const GiftMarathonConfigRecord* config = last ? ConfigOf(content, last->id) : nullptr;
    // Without its config row the last marathon names no successor, and the lookup below would read
    // through null.
    if (last && !config) return nullptr;
    const Marathon* const next =
        last ? RulesOf(content, config->nextMarathonName, &Marathon::name) : RulesOf(content, first, &Marathon::id);
    config = next ? ConfigOf(content, next->id) : nullptr;
    if (!config) return nullptr;
    GiftMarathonConfigRecord conditions = *config;
    conditions.ParseTriggers();
    return session.Profile().level >= conditions.triggers[UnlockTriggerKind::Level] ? next : nullptr;
}

std::vector<GenericAwardStructure> TakeNextStep(Session& session) {
    // A copy, because ShowSteps clears the list these awards lie in.
    const std::vector<GenericAwardStructure> awards = session.Profile().giftMarathon->visibleSteps.front().awards;
    ++session.account.marathonStep;
    ShowSteps(session);
    return Give(session, awards);
}

void Begin(Session& session, const GiftMarathonRequest&, GiftMarathonResponse& response) {
    Shared<GiftMarathonStructure>& marathon = session.Profile().giftMarathon;
    if (!IsRunning(session)) {
        // Taking all steps early doesn't shorten the wait, which counts from expiryTime.
        if (marathon && session.now < marathon->expiryTime + marathon->cooldown)
            throw Refusal(ServerResultCode::ILLEGAL_STATE, "there is no next marathon yet");
        const Marathon* const next = FindNext(session);
        if (!next) throw Refusal(ServerResultCode::NOT_ENOUGH_LEVEL);
        marathon = MakeShared(GiftMarathonStructure{.id = next->id, .expiryTime = session.now + next->seconds});
        // The next two calls read the profile and this count, so the new marathon is stored and
        // the count set back first.
        session.account.marathonStep = 0;
        ShowSteps(session);
        UpdateMarathonPause(session);
    }
    response.giftMarathonStructure = marathon;
}

void TellStep(Session& session, const GiftMarathonStepRequest&, GiftMarathonStepResponse& response) {
    response.giftMarathonStructure = session.Profile().giftMarathon;
}

}  // namespace

// Without a successor, expiryTime plus cooldown comes to exactly the largest int: 1000 gets
// 2147482647. Begin adds the two, so anything bigger would overflow. FindNext depends on the
// level, so this must run again when the level changes.
void UpdateMarathonPause(Session& session) {
    const Shared<GiftMarathonStructure>& marathon = session.Profile().giftMarathon;
    const GiftMarathonConfigRecord* const config = marathon ? ConfigOf(session.content, marathon->id) : nullptr;
    if (config)
        marathon->cooldown =
            FindNext(session) ? config->marathonCooldown : std::numeric_limits<int>::max() - marathon->expiryTime;
}

void AddMarathonProduct(Session& session, CatalogSectionStructure& section) {
    if (!IsRunning(session, SecondsToComeLate)) return;
    const MarathonStepStructure& step = session.Profile().giftMarathon->visibleSteps.front();
    // A step with a paymentId is sold as a payment and taken by TakePaidMarathonStep.
    if (!step.paymentId.empty()) return;
    const bool isForAd = step.purchaseId == "marathon.step.ads";
    auto product = MakeShared<ProductStructure>();
    product->productType = ProductType::Marathon;
    product->content = step.awards;
    product->purchaseMethodVariants = {MakeShared(PurchaseVariantStructure{
        .purchaseKey = step.purchaseId,
        .adPlacement = isForAd ? AdPlacementKind::MarathonAds : AdPlacementKind::Void,
        .price = MakeShared(PriceStructure{isForAd ? AssetKind::ADVERTISING : AssetKind::FREE, 1}),
        .limit = 1,
        .expiryTime = session.Profile().giftMarathon->expiryTime,
        .productName = "marathon"})};
    section.products.push_back(std::move(product));
}

std::vector<GenericAwardStructure> TakeMarathonStep(Session& session) {
    if (!IsRunning(session, SecondsToComeLate))
        throw Refusal(ServerResultCode::ILLEGAL_STATE, "no marathon is running");
    return TakeNextStep(session);
}

// The expiry time isn't looked at here. A key that matches the front step moves the marathon on;
// one found merely in the rules gives its awards and leaves marathonStep alone.
std::optional<std::vector<GenericAwardStructure>> TakePaidMarathonStep(Session& session, std::string_view paymentKey) {
    const Shared<GiftMarathonStructure>& marathon = session.Profile().giftMarathon;
    if (marathon && !marathon->visibleSteps.empty() && marathon->visibleSteps.front().paymentId == paymentKey)
        return TakeNextStep(session);
    // It belonged to one before.
    for (const Marathon& past : session.content.Rules().marathons)
        for (const MarathonStep& step : past.steps)
            if (step.paymentId == paymentKey) return Give(session, session.content.Awards(step.awards));
    return std::nullopt;
}

void AddMarathon(Requests& requests) {
    requests.On<GiftMarathonRequest, GiftMarathonResponse>(Begin);
    requests.On<GiftMarathonStepRequest, GiftMarathonStepResponse>(TellStep);
}

}  // namespace hearth::server
