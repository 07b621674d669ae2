/*
 * Plays the game without a screen, with a small method for each kind of deed, and notes the
 * outcome in a Deed. The constructor wires up services and listeners, Begin then logs in, and
 * Prepare sets up a new player. Requests and purchases keep a reference to the Deed until their
 * answer comes, so it must stay where it is meanwhile. Board play is done at once and reaches the
 * server later. Other methods let time pass by moving the game's clock, and Belongings, Twins and
 * Sights read off what the game holds, for comparison.
 */
#pragma once

#include <boost/json.hpp>
#include <map>
#include <string>
#include <vector>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/RechargeService.h"
#include "board/rules/daily/DailyQuestService.h"
#include "core/Ticker.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/store/PaidPurchasesTable.h"
#include "data/sync/AskServer.h"
#include "data/sync/Session.h"
#include "data/sync/TaskService.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/EnergyService.h"
#include "economy/rules/PaymentController.h"
#include "engine/base/PendingWork.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/outside/Later.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "events/rules/FamilyCollectionService.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/MessageBoxView.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "quests/rules/QuestRequest.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "story/diary/rules/DiaryService.h"
#include "tests/data/sync/SyncGame.h"
#include "ui/connection/ConnectionStatusPresenter.h"

namespace hearth {

// By name, such as "STARS" or "TOOLS_2".
using Counts = std::map<std::string, int>;

// Something that the player did, and what must come of it.
struct Deed {
    // Judge expects Done and Paid to show in the belongings, except for board play on a device
    // that has lost moves. With the other three it accepts both that they took effect and that
    // they didn't.
    enum class End {
        Awaited,
        Paid,  // with money or a video: it comes, whatever the player is told at first
        Done,
        Failed,  // as the player was told; it may have been done all the same
        Unheard  // since the game ended; it may have been done
    };
    BOOST_DESCRIBE_NESTED_ENUM(End, Awaited, Paid, Done, Failed, Unheard)
    std::string what;
    // What it adds to Belongings, negative for what it costs. Emptied when the answer shows that
    // it brought nothing of its own.
    Counts brings;
    End end = End::Awaited;
    bool isPlay = false;  // on the board: another device may take it away, and then the player is told
    // Bought for money. When the game starts again, such a deed stays Paid and must still come,
    // while another Paid one becomes Unheard.
    bool outlivesGame = false;

    // Paid is a promise that a refusal can't take back: Finish(false) turns Awaited into Failed,
    // but leaves Paid as it is. A success makes it Done from wherever it stands.
    void Finish(bool isDone) {
        if (isDone || end != End::Paid) end = isDone ? End::Done : End::Failed;
    }
    // Holds the address of this deed, so the deed must not move or go away while an answer can
    // come. The std::list in DeviceReport fits, as adding others doesn't move it.
    Callback<void(bool)> Told() {
        return [this](bool isDone) { Finish(isDone); };
    }
};
BOOST_DESCRIBE_STRUCT(Deed, (), (what, brings, end, isPlay, outlivesGame))

// The game without a screen, up to all that is paid for, with what its start and its windows do. Its player does one
// thing after another, and waits only for what makes everybody wait.
struct WordPlayer : SyncGame, ITickable {
    explicit WordPlayer(const std::string& device) {
        // The cast throws if the device isn't a scripted one. OpenChest later compares this id
        // with "phone".
        dynamic_cast<ScriptedDevice&>(Device::Get()).uniqueId = device;
        client.InitHeaders();
        Box& box = Scene::Get().MakeRect("Box").Add<Box>();
        // Enqueue writes through this pointer, so it is set before the service gets the box.
        box.texts = &boxes;
        GameRegister::Get<MessageBoxService>().Bind(&box);
        Ticker& ticker = GameRegister::Get<Ticker>();
        // The player is among them for the sake of its own Tick, which sends the log-in of the
        // morning.
        for (ITickable* each : std::initializer_list<ITickable*>{&energy, &recharge, &catalog, &collections, this})
            ticker.Add(*each);
        collections.Init();
        daily.Init();
        GameRegister::Get<ConnectionStatusPresenter>().Subscribe();
        // Must be in place before Begin, which passes the first log-in on to the session.
        GameRegister::Get<Session>().LoggedIn.Add(this, &WordPlayer::OnLoggedIn);
        GameRegister::Get<AdvertisingBehaviour>().InitAndShowGdprOverlays(nullptr);
        // Report takes these lines away when it is made, so each step is told once.
        client.ExchangeCompleted.Add([this](const GameRequest& request, ServerStatus status, int, int) {
            steps.push_back(Format("{0}: {1}", TypeName(typeid(request)), EnumName(status)));
        });
        sync.PlayLost.Add([this] { steps.emplace_back("the player is told that moves got lost"); });
    }
    void Begin() {
        LogIn();
        if (login->enterAccount) GameRegister::Get<Session>().OnLoginResponse(*login->enterAccount);
        engine.RunFor(1, 0.1);  // a video is loaded
    }
    // A new player has a craft on the way and a bubble over the board, and can reach some levels.
    void Prepare() {
        // The action recorded below carries the same 40 to the server, and the two numbers must
        // stay equal. A level takes 10 in the tables of Words, so this is enough for four.
        profile.AddExp(40);
        const ResourceManager& resources = GameRegister::Get<ResourceManager>();
        board.CreateBubble(CellOf(Bench), resources.GetItemByKey("TOOLS_2"), *resources.AllBubbles().front(), false);
        sync.RecordAction({.action = MergeActionType::DropFromFactory,
                           .balance = {{.assetKind = AssetKind::EXPERIENCE, .count = 40}}});
        for (const char* ingredient : {"HARVEST_2", "HONEY_1"})
            board.DropOnCell(CellOf(ingredient), true, CellOf(Bench));
        // The server must have it before the word begins, as the belongings are counted then. The
        // tablet, which logs in after the phone, then finds experience and doesn't prepare a
        // second time.
        sync.SyncNow();
        Settle();
    }

    // A slow one, so that each event has a second of its own. What is sent in it is answered at its end, and the game
    // hears of that in the next one.
    void Frame() {
        engine.RunFor(1, 1);
        PendingWork::AwaitTurn(0);
    }
    // The player can't touch it until the server has answered.
    bool IsBoardResting() const { return BoardScreen::IsAwaitingServer(); }
    // ComeToRest counts the rounds that end like this, and stops once there are more of them than
    // planned faults.
    bool IsAtRest() const {
        return !client.IsBusy() && records.IsEmpty() && !sync.HasPendingSync() && !payments.HasUnsent() &&
               !isLoginDue && !IsBoardResting();
    }

    // --- What the player does. False when there is nothing of the kind to be done. ---

    bool Buy(Deed& deed) {
        payments.BuyProduct({.product = Product("test.box"), .priceKind = AssetKind::CREDITS}, deed.Told());
        return true;
    }
    // The limit is 1 in the tables of Words. A device that knows of the purchase makes no second
    // one, and the deed is dropped. One that hasn't heard sends its order and learns the outcome
    // from the answer.
    bool BuyTheLastOne(Deed& deed) {
        const auto product = Product("test.rarity");
        if (!product || product->IsSoldOut()) return false;
        payments.BuyProduct({.product = product, .priceKind = AssetKind::CREDITS}, deed.Told());
        return true;
    }
    // Runs the game until the video is decided on. The purchase that follows may still be under
    // way when this returns.
    bool BuyForVideo(Deed& deed) {
        const PurchaseOrder order{.product = Product("test.video"),
                                  .priceKind = AssetKind::ADVERTISING,
                                  .placement = AdPlacementKind::EnergyAds};
        // The order is copied, as the callback may outlive this method, but the deed is taken by
        // reference. Once it is Paid, a refusal by the server can't make it Failed.
        GameRegister::Get<AdvertisingBehaviour>().ShowRewardedVideo(order.placement, [=, this, &deed](bool isWatched) {
            deed.end = isWatched ? Deed::End::Paid : Deed::End::Failed;
            if (isWatched) payments.BuyProduct(order, deed.Told());
        });
        while (deed.end == Deed::End::Awaited) engine.RunFor(0.5, 0.5);
        return true;
    }
    bool BuyCrystals(Deed& deed) { return BuyForMoney("hearthfold.currency.credits.1", 0, deed); }
    bool BuyPass(Deed& deed) {
        // A device that hasn't heard of the other one's pass pays all the same. ComeToRest then
        // makes the deed Failed if a receipt is still kept.
        if (profile.gameBoards.empty() || profile.gameBoards.front()->hasBattlePass) return false;
        return BuyForMoney("hearthfold.battle.pass.activate.expensive.rewards.1", profile.gameBoards.front()->boardId,
                           deed);
    }
    bool HandIn(Deed& deed) {
        // Takes the first order that can be completed, and for each item it asks for the first
        // holder. In the tables of Words that is one TOOLS_2, so uids has one number.
        for (const QuestTaskStructure& order : orders.ActiveTasks()) {
            if (!orders.CanComplete(order)) continue;
            std::vector<int> uids;
            for (const int item : order.requiredItems) uids.push_back(orders.GetItemHolders(item).front().Item->uid);
            orders.CompleteTask(order, uids, deed.Told());
            return true;
        }
        return false;
    }
    bool Repair(Deed& deed) {
        static constexpr int Quest = 1001;
        // Passed on as a function, so that the request can ask again in its own time instead of
        // keeping the answer of this moment.
        const auto isOpen = [this] { return profile.UnlockedQuestIds().contains(Quest); };
        const auto isCompleted = [this] { return profile.completedQuestIds.contains(Quest); };
        if (!isOpen()) return false;
        QuestRequest{.quest = GameRegister::Get<ResourceManager>().Quests().at(Quest),
                     .canComplete = isOpen,
                     .isCompleted = isCompleted}
            .Send(deed.Told());
        return true;
    }
    bool ReachLevel(Deed& deed) {
        const auto request = MakeShared<LevelUpRequest>();
        // Names the level to reach and not a step upwards: at level 3 it asks for 4, and the same
        // request coming twice still asks for 4.
        request->requestedLevel = profile.Level() + 1;
        const auto take = [this, &deed](const LevelUpResponse& response) {
            // The parts are optional, and those that came are applied before the deed ends. An
            // answer that isn't OK ends it as Failed.
            if (response.profile) sync.ApplyProfile(*response.profile, true);
            if (response.questTasks) orders.UpdateActiveTasks(*response.questTasks);
            if (response.productsCatalog) profile.ApplyProductsCatalog(*response.productsCatalog);
            deed.Finish(response.IsOk());
        };
        AskServer<LevelUpResponse>(request, take, [&deed](ServerResultCode) { deed.Finish(false); });
        return true;
    }
    bool TakeAward(Deed& deed) {
        const auto& kinds = GameRegister::Get<ResourceManager>().AllItems();
        const auto isNew = [this](const auto& kind) { return collections.Model().HasItemAward(kind->id); };
        const auto found = std::ranges::find_if(kinds, isNew);
        if (found == kinds.end()) return false;
        const auto take = [&deed](const std::vector<GenericAwardStructure>& awards) {
            if (awards.empty()) deed.brings.clear();  // it was taken before, and the game hadn't heard
            deed.Finish(true);
        };
        collections.RequestItemAward(**found, take, [&deed] { deed.Finish(false); });
        return true;
    }
    bool Merge(Deed& deed) {
        // One check is enough for both. Without any FLOWERS_1 the first is -1, so the second
        // search starts at cell 0 again and gives -1 too. With the first in cell 3 the search goes
        // on from 4, so the two always differ.
        const int first = CellOf("FLOWERS_1"), second = CellOf("FLOWERS_1", first);
        return second >= 0 && Play(deed, [&] { board.DropOnCell(first, true, second); });
    }
    bool Move(Deed& deed) {
        // Looks for a free cell from 41 on. If the item stands in 41 already, that cell isn't
        // free, and it goes further, so a second move is a move too.
        return Play(deed, [&] { board.DropOnCell(CellOf("PAINT_1"), true, CellOf("", 40)); });
    }
    bool TapGenerator(Deed& deed) {
        return Play(deed, [&] { board.TapGenerator(CellOf("TOOL_BOX_3")); });
    }
    // Each device opens another one, and only one opens at a time.
    bool OpenChest(Deed& deed) {
        const Shared<GridItem>& chest = ItemAt(CellOf(Device::Get().UniqueId() == "phone" ? "CHEST_1" : "CHEST_2"));
        return !chest->IsUnlocking() && !recharge.IsUnlockRunning() &&
               Play(deed, [&] { recharge.StartUnlock(chest->uid); });
    }
    bool VisitEvent(Deed& deed) {
        if (profile.gameBoards.empty()) return false;
        // A reference, so the assignments switch the board for the whole game, and CellOf searches
        // the event's grid in between. It must be set back, because ItemAt reads the main grid,
        // where a cell found on the other board means something else.
        int& boardId = GameRegister::Get<CurrentBoardContext>().BoardId;
        boardId = profile.gameBoards.front()->boardId;
        Play(deed, [&] { board.DropOnCell(CellOf("FAIR_CART_3"), true, CellOf("")); });
        boardId = CurrentBoardContext::MainBoardId;
        return true;
    }

    // --- What time does, in one slow frame ---

    void RestoreEnergy() {
        // If that moment has passed already, the clock stays. The tick without duration lets the
        // service see the new time at once.
        SkipTo(profile.EnergyUpdateTime() + EnergyService::GetRestorePeriod());
        energy.Tick(0);
    }
    void FinishCraft() { AwaitEndOf(ItemAt(CellOf(Bench))); }
    void FillHive() { AwaitEndOf(ItemAt(CellOf(Hive))); }
    void BurstBubble() {
        if (!profile.bubbles.empty()) AwaitEndOf(profile.bubbles.front());
    }
    void TurnToGame() { sync.AskForNews(); }
    // Less when the game tells earlier what was played.
    void PassMinute() {
        // At most 61 frames of a second, and none if an exchange is already on.
        for (int second = 0; second <= 60 && !client.IsBusy(); ++second) engine.RunFor(1, 1);
    }
    void PassNight() {
        // Ten hours in one leap, without frames between. The log-in is only marked as due, and
        // Tick sends it.
        Clock::Get().Advance(10 * 3600);
        isLoginDue = true;
    }
    // Only a mark: WordDevice::Happen sees it after this has returned, and then destroys the
    // player, which it couldn't do from within the player's own method.
    void Kill() { isKilled = true; }

    // --- What there is ---

    // Time adds energy and honey, and bursts bubbles, so it is counted as if that had never been.
    Counts Belongings() const {
        // Energy less the periods gone by. With a period of 60, an energy of 50 updated at 6000
        // counts as 50 - 100 = -50, and 51 updated at 6060 as 51 - 101 = -50. Only the difference
        // between two such counts has a meaning.
        const auto period = EnergyService::GetRestorePeriod();
        Counts counts{{"ENERGY", static_cast<int>(profile.Energy() - profile.EnergyUpdateTime() / period)},
                      {"CREDITS", profile.Credits()},
                      {"STARS", profile.Stars()},
                      {"EXPERIENCE", profile.Exp()},
                      {"LEVEL", profile.Level()},
                      {"REPAIRS", static_cast<int>(profile.completedQuestIds.size())}};
        for (const auto& event : profile.gameBoards) counts["PASS"] += event->hasBattlePass;
        // Free cells hold null. Bubbles are left out, as they are counted below by what they leave
        // behind.
        for (const GridCells* cells : {&profile.mergeGrid, &profile.inventory, &profile.inbox})
            for (const Shared<GridItem>& item : *cells)
                if (item) ++counts[item->ItemRes->Key()];
        // Two pieces of honey from the hive and a droppedCount of 2 make 0.
        counts["HONEY_1"] -= ItemAt(CellOf(Hive))->droppedCount;
        // A bubble counts as the COINS_1 into which it bursts in the tables of Words, so the sum
        // is 1 before and after.
        counts["COINS_1"] += static_cast<int>(profile.bubbles.size());
        for (const char* chest : {"CHEST_1", "CHEST_2"}) counts["OPENED"] += ItemAt(CellOf(chest))->IsUnlocking();
        return counts;
    }
    // Numbers that two things have.
    std::set<int> Twins() const {
        std::set<int> known, twins;
        // The known numbers are shared by all boards, so one that is on the main board and again
        // in an event's inbox is found as well.
        const auto look = [&](const GridCells& cells) {
            for (const Shared<GridItem>& item : cells)
                if (item && !known.insert(item->uid).second) twins.insert(item->uid);
        };
        for (const GridCells* cells : {&profile.mergeGrid, &profile.inventory, &profile.inbox, &profile.bubbles})
            look(*cells);
        for (const auto& event : profile.gameBoards) {
            look(event->mergeGrid);
            look(event->inbox);
            if (event->bubbles) look(*event->bubbles);
        }
        return twins;
    }
    // All that the player can see of it, by name. Energy goes on by itself, and log-ins are counted.
    std::map<std::string, std::string> Sights() const {
        std::map<std::string, std::string> sights;
        ProfileStructure shown = profile.ToStructure();
        shown.energy = shown.energyUpdateTime = shown.loginCount = 0;
        // By way of JSON each field becomes a text under its own name, so Judge can compare them
        // without knowing the structure.
        const boost::json::value fields = boost::json::parse(ToJson(shown));
        for (const auto& [name, value] : fields.as_object()) sights[name] = boost::json::serialize(value);
        // Joined as the list has them, so the same orders in another sequence count as a
        // difference.
        for (const QuestTaskStructure& order : orders.ActiveTasks()) sights["orders"] += Format("{0} ", order.id);
        for (const DiaryKey& photo : diary.GetUnlockedKeys()) sights["photos"] += photo.Text() + " ";
        sights["awards for new things"] = std::to_string(collections.Model().CountAllAwards());
        for (const auto& section : profile.catalogSections)
            for (const auto& product : section->products)
                sights["in the shop: " + product->PurchaseKey()] =
                    Format("{0} bought", product->FirstVariant()->quantity);
        for (const DailyQuestTask& task : daily.Tasks())
            sights["today: " + task.purchaseKey] = Format("{0} done", task.progress ? task.progress->current : 0);
        return sights;
    }

    std::vector<std::string> boxes;  // that the player had to read
    std::vector<std::string> steps;  // what happened since somebody has looked
    bool isLoginDue = false, isLoggingIn = false, isKilled = false;

    // These are bound after the base SyncGame is built and before the constructor's body, which
    // already uses some of them.
    PaymentController& payments = GameRegister::Get<PaymentController>();
    TaskService& orders = GameRegister::Get<TaskService>();
    DiaryService& diary = GameRegister::Get<DiaryService>();
    FamilyCollectionService& collections = GameRegister::Get<FamilyCollectionService>();
    CatalogService& catalog = GameRegister::Get<CatalogService>();
    DailyQuestService& daily = GameRegister::Get<DailyQuestService>();
    BoardController& board = GameRegister::Get<BoardController>();
    EnergyRegenService& energy = GameRegister::Get<EnergyRegenService>();
    RechargeService& recharge = GameRegister::Get<RechargeService>();

private:
    static constexpr const char *Bench = "STOVE_3", *Hive = "HIVE_3";

    // Soon the player has read it.
    struct Box : Component, MessageBoxView {
        // The answer comes later and not from within Enqueue, so whoever opened the box has
        // returned by then.
        void Enqueue(MessageBoxRequest request) override {
            texts->push_back(request.title + ": " + request.text);
            Later(2, request.onOk);
        }
        void DisableCloseByBackground() override {}
        void Hide() override {}
        void Withdraw(std::string_view) override {}
        std::vector<std::string>* texts = nullptr;
    };

    void OnLoggedIn(const EnterAccountStructure& account) {
        catalog.EnablePolling();
        orders.UpdateActiveTasks(*account.questTasks);
        diary.SetDiary(account.diary);
        collections.SetCollectionStates(account.familyAwards);
        recharge.Init();
        daily.Begin();
        // Comes last, when orders, collections and recharging are set up. Receipts left by an
        // earlier run are sent again here, which is how a purchase for money outlives the game.
        if (!GameRegister::Get<PaidPurchasesTable>().All().empty()) payments.ReplayAll();
    }
    // The first touch of the morning is followed by a log-in, as soon as nothing is in its way.
    void Tick(float) override {
        // Asked again in each tick until nothing is in the way. isLoggingIn keeps a second request
        // from going out while one is on.
        if (!isLoginDue || isLoggingIn || !monitor.IsServerReachable() || payments.HasUnsent() || IsBoardResting())
            return;
        isLoggingIn = true;
        const auto take = [this](const InitialSyncResponse& response) {
            isLoginDue = isLoggingIn = false;
            if (response.enterAccount) GameRegister::Get<Session>().OnLoginResponse(*response.enterAccount);
        };
        // After an error the log-in stays due, so a later tick sends it again.
        sync.LogInAgain(take, [this](ServerResultCode) { isLoggingIn = false; });
    }

    Shared<const ProductStructure> Product(const std::string& key) const {
        for (const auto& section : profile.catalogSections)
            for (const auto& product : section->products)
                if (product->PurchaseKey() == key) return product;
        return nullptr;
    }
    bool BuyForMoney(const std::string& key, int boardId, Deed& deed) {
        deed.outlivesGame = true;
        PurchaseOrder order{.resource = GameRegister::Get<ResourceManager>().GetPayment(key), .boardId = boardId};
        // Only the store's ask below makes this deed Paid. A success that meets another end was
        // therefore not paid for by it.
        order.onSuccess = [&deed](const PurchaseResponse&) {
            if (deed.end != Deed::End::Paid) deed.brings.clear();  // what was paid for before, and hadn't come
            deed.Finish(true);
        };
        order.onError = [&deed](ServerResultCode) { deed.Finish(false); };
        LocalStoreGateway& store = OutsideServices::Local<LocalStoreGateway>();
        store.seconds = 0;
        // Set anew for each purchase, as it writes into this deed. The store agrees at once, and
        // Later marks the deed Paid.
        store.ask = [&deed](auto&, auto&, const Callback<void(bool)>& decide) {
            decide(true);
            Later(0, [&deed] { deed.end = Deed::End::Paid; });
        };
        payments.BuyForMoney(std::move(order), "");
        return true;
    }
    static bool Play(Deed& deed, const std::function<void()>& play) {
        // Done without waiting for the server. Whether the move was kept shows later in the
        // losses, which Judge weighs only for deeds with this mark.
        deed.isPlay = true;
        play();
        deed.Finish(true);
        return true;
    }
    // Without a name a free cell.
    static int CellOf(std::string_view key, int after = -1) {
        // Searches the board that is open now. The default of -1 starts at cell 0, and 40 starts
        // at 41. A free cell counts as having an empty key. The answer is -1 when nothing fits.
        const GridCells& grid = GameRegister::Get<CurrentBoardContext>().Grid();
        const auto is = [&](const auto& item) { return key == (item ? item->ItemRes->Key() : ""); };
        const auto found = std::find_if(grid.begin() + after + 1, grid.end(), is);
        return found == grid.end() ? -1 : static_cast<int>(found - grid.begin());
    }
    // For cells of the main board. The -1 of CellOf would become a huge index here, so the item
    // must be there.
    const Shared<GridItem>& ItemAt(int cell) const { return profile.mergeGrid.at(static_cast<std::size_t>(cell)); }
    void AwaitEndOf(const Shared<GridItem>& item) {
        // One second beyond the end: for 1000 the clock goes to 1001. The tick then lets the
        // recharge act within the same event.
        SkipTo(item->onRechargeTill + 1);
        recharge.Tick(0);
    }
    void SkipTo(std::int64_t serverTime) {
        // Ends are in the server's time, but the clock to move is the game's, so only the
        // difference is used. Time never goes back.
        const std::int64_t left = serverTime - GameRegister::Get<ServerClock>().Now();
        if (left > 0) Clock::Get().Advance(static_cast<double>(left));
    }
};

}  // namespace hearth
