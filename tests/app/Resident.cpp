/*
 * Plays sessions of a whole game as a steady player would and writes a diary of them. PlayFor
 * repeats Play until the time is up or nothing is left to do; each Play first looks for news, then
 * does the first thing that is possible, from lessons and rewards through repairs to moves on the
 * board. The Diary is handed in from outside and carries its counts from one Resident to the next,
 * while the visited and tapped things belong to one Resident and so to one session. Note puts each
 * piece of news into the diary once, with a picture.
 */
#include "Resident.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/info/FamilyBoxChainCell.h"
#include "board/screen/infopanel/SellDialog.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Text.h"
#include "engine/world/WorldCamera.h"
#include "events/screen/ToggleBoardCell.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "events/screen/presents/CompensationPopup.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"
#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceTag.h"
#include "ui/widgets/NotificationLabel.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

namespace {

// What the player likes to read on a button, the best first.
struct WelcomeWord {
    const char* word;
    bool isPrice = false;  // may stay when it was paid, or answer that something else comes first
};
// The order counts: TakeWhatIsOffered looks for the first word on the whole screen before it tries
// the second.
constexpr WelcomeWord WelcomeWords[] = {{"DialogNext"},      {"QuestBoxComplete"}, {"Take"},
                                        {"LetterThanks"},    {"PriceFree", true},  {"ok"},
                                        {"PriceVideo", true}};

// What is looked at once in a session: around the home, and under the board before the player gives up for now.
constexpr const char* Sights[] = {"WheelButton/Plate",     "MarathonButton", "RaceButton/Plate",
                                  "PiggyBankButton/Plate", "Collection",     "Repairs"};
constexpr const char* Chores[] = {"DailyCell", "RaceCell", "BattlePass/Plate", "Shop", "Row/Back"};

// The part of the interface that it stands in.
const std::string& WindowOf(const Component& thing) {
    // Climbs until the parent is the Hud, or until there is no parent, so a thing outside the Hud
    // gets the name of its root.
    const SceneObject* part = &thing.Object();
    while (part->Parent() && part->Parent() != &Hud::Get().Object()) part = part->Parent();
    return part->Name();
}

}  // namespace

const Resident::Diary::Entry* Resident::Diary::Find(std::string_view what) const {
    const auto entry = std::ranges::find(news, what, &Entry::what);
    return entry == news.end() ? nullptr : &*entry;
}

std::string Resident::Diary::Text() const {
    std::string text;
    // Sessions are numbered from 1, which matches the numbers in the entries, since the
    // constructor counts up before anything is noted.
    for (int number = 0; const Session& session : sessions)
        text += Format(
            "session {0} took {1:0} minutes and {2} taps. Level {3}, {4} cells open, {5} bubbles, {6} crystals spent. "
            "Left: {7} energy, {8} stars, {9} crystals; for {10} sessions an order of{11}\n",
            ++number, session.minutes, session.taps, session.level, session.openCells, session.bubbles,
            session.crystalsSpent, session.energy, session.stars, session.crystals, session.orderWaits, session.order);
    for (const Entry& entry : news)
        text += Format("session {0}, minute {1:0.0}: {2}\n", entry.session, entry.minute, entry.what);
    return text + WhatCame();
}

std::string Resident::Diary::WhatCame() const {
    std::string dull;
    // The number goes up for every session, but only those without news are listed.
    for (int number = 0; const Session& session : sessions)
        if (++number; !session.isNew) dull += " " + std::to_string(number);
    return Format(
        "{0} letters, {1} of them new; prizes left by {2} events and {3} days, {4} still owed; {5} events, {6} of them "
        "taken part in, {7:0.0} days without one; nothing but the level of an event in the sessions{8}\n",
        letters, lettersRead.size(), prizesOfEvents, prizesOfDays, prizesOwed, events.size(),
        std::ranges::count(events, true, &std::pair<const int, bool>::second), secondsWithoutEvent / 86400.0, dull);
}

// Begins a new session in the given diary, which must outlive this object, as must the game. The
// handler for completed quests keeps `this`, so the Resident must also live as long as quests can
// be completed.
Resident::Resident(WholeGame& game, Diary& diary, const Habits& habits)
    : game_(game), diary_(diary), habits_(habits), pupil_(game), board_(game, habits.isHasty) {
    ++diary_.session;
    diary_.sessionBegan = Clock::Get().Time();
    // Counts the shop as seen already, so VisitOnce refuses to go there.
    if (!habits.visitsShop) visited_.insert("Shop");
    GameRegister::Get<QuestManager>().QuestCompleted.Add([this](const Shared<QuestResource>& quest) {
        Note(Format("repair {0}", quest->id));
        diary_.hasNews = true;
    });
}

void Resident::PlayFor(double minutes) {
    // Ten fruitless moves in a row on the board end the session before its time.
    for (const double end = diary_.sessionBegan + minutes * 60; Clock::Get().Time() < end && idle_ < 10;) Play();
    const double took = (Clock::Get().Time() - diary_.sessionBegan) / 60;
    diary_.minutes += took;
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    // An empty cell counts as open; one with an item only if that is neither locked nor hidden.
    const auto isOpen = [](const auto& item) { return !item || (!item->isLocked && !item->isHidden); };
    diary_.sessions.push_back({.minutes = took,
                               .level = player.Level(),
                               .openCells = static_cast<int>(std::ranges::count_if(player.mergeGrid, isOpen)),
                               .taps = board_.Done().generatorTaps,
                               .bubbles = board_.Done().bubbles,
                               .crystalsSpent = board_.Done().crystalsSpent,
                               .energy = player.Energy(),
                               .stars = player.Stars(),
                               .crystals = player.Credits()});
    Diary::Session& session = diary_.sessions.back();
    // The session before the one just added, as a copy. For the first there is none, and its level
    // and cells are compared with the default values.
    const Diary::Session before = diary_.sessions.size() > 1 ? *std::prev(diary_.sessions.end(), 2) : Diary::Session();
    session.isNew =
        std::exchange(diary_.hasNews, false) || session.level > before.level || session.openCells > before.openCells;
    LookAtOrders(session);
}

void Resident::LookAtOrders(Diary::Session& session) {
    // Maps each active order to the session in which it was first seen. The new map replaces the
    // old one at the end, so orders that are gone are forgotten.
    std::map<int, int> open;
    for (const QuestTaskStructure& order : GameRegister::Get<TaskService>().ActiveTasks()) {
        const auto known = diary_.orders.find(order.id);
        const int since = open[order.id] = known == diary_.orders.end() ? diary_.session : known->second;
        // Keeps the order that has waited longest, and the first of equals. One first seen in
        // session 3 has waited 2 sessions in session 5; one that is new today has waited 0 and is
        // passed over.
        if (diary_.session - since <= session.orderWaits) continue;
        session.orderWaits = diary_.session - since;
        session.order.clear();
        for (const int item : order.requiredItems)
            session.order += " " + GameRegister::Get<ResourceManager>().GetItem(item)->Key();
    }
    diary_.orders = std::move(open);
}

void Resident::Play() {
    // The diary is brought up to date before any move, since the move may close the letter or
    // change what there is to see.
    LookForNews();
    LookForLetter();
    LookForEvents();
    // The bank can also open by itself or through another button; a player who doesn't visit it
    // goes straight back.
    if (!habits_.visitsShop && Windows::IsOpen<BankMenu>()) {
        Input::Get().PressKey(Key::Back);
        return game_.Run(1);
    }
    // Each of these returns true when it has done something, and then the rest waits for the next
    // Play. Lessons come first, so that nothing else is tapped while one is running.
    if (Learn() || board_.WatchVideo() || TakeWhatIsOffered() || LookThroughPages()) return;
    // Whether something is to be sold is answered before anything else.
    const bool isAsked = MergeMenu::Get().sellDialog->Object().IsActive();
    if (!isAsked && (RepairHome() || ChangeBoard())) return;
    if (ScreenStateQuery().IsHomeFree()) {
        LookAround();
        return;
    }
    const bool hasPlayed = board_.Play();
    game_.Run(0.7);
    // LookAround is asked only when the board offered no move. If that finds nothing either, the
    // count towards giving up goes up by one; any success sets it back to 0. The moves that
    // returned earlier leave it as it is.
    idle_ = hasPlayed || LookAround() ? 0 : idle_ + 1;
}

// The text is the key: what is already in the diary, from this session or an earlier one, is
// dropped. That is why the callers can report the same things at every move.
void Resident::Note(const std::string& what) {
    if (diary_.Find(what)) return;
    // The minute runs across sessions: the total of the finished ones plus what has passed in this
    // one.
    diary_.news.push_back({diary_.session, diary_.minutes + (Clock::Get().Time() - diary_.sessionBegan) / 60, what});
    // Starting from 1000 keeps the pictures in order when sorted by name; the first is 1001. A
    // slash would be taken for a folder in a file name.
    game_.TakePicture(Format("{0}-{1}", 1000 + diary_.news.size(), Replace(what, "/", "-")));
}

void Resident::LookForNews() {
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    Note(Format("level {0}", player.Level()));
    for (const Shared<GameBoardParams>& event : player.gameBoards)
        if (event && event->level > 1)
            Note(Format("event {0} until {1}, level {2}", event->boardId, event->finish, event->level));
    for (const Shared<GridItem>& item : GameRegister::Get<CurrentBoardContext>().Grid())
        if (item && !item->isHidden && !item->isLocked) Note(item->ItemRes->Key());
}

void Resident::LookForEvents() {
    const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
    int& until = diary_.eventUntil;
    // `until` is the latest end of any event seen, and 0 means that none was. Time past it is
    // added, and `until` moved up to now so that it isn't counted twice: with 1000 and now 1030,
    // 30 seconds are added; a look at 1040 adds 10 more.
    if (until != 0 && now > until) diary_.secondsWithoutEvent += now - std::exchange(until, now);
    for (const Shared<GameBoardParams>& event : GameRegister::Get<PlayerProfile>().gameBoards) {
        if (!event) continue;
        until = std::max(until, event->finish);
        // Must come before the next line, whose [] creates the entry. Events are told apart by
        // their end.
        diary_.hasNews |= !diary_.events.contains(event->finish);
        // Once true it stays true: a level or some experience seen at any look means that the
        // player took part.
        diary_.events[event->finish] |= event->level > 0 || event->experience > 0;
    }
}

void Resident::LookForLetter() {
    const Ref<CompensationPopup> letter = Windows::Find<CompensationPopup>();
    const std::string text = Windows::IsOpen(letter) ? letter->message->GetText() : "";
    // A letter is looked at during many moves but counted once, while its text stays the same.
    // When it closes, the empty text is remembered, so the same letter counts again if it comes
    // back later.
    if (std::exchange(diary_.openLetter, text) == text || text.empty()) return;
    if (text == LocalizedText::Localize("gift.event")) {
        ++diary_.prizesOfEvents;
    } else if (text == LocalizedText::Localize("gift.dailyQuests")) {
        ++diary_.prizesOfDays;
    } else {
        ++diary_.letters;
        // insert tells whether the text is new; only a letter never read before makes the session
        // a new one.
        diary_.hasNews |= diary_.lettersRead.insert(text).second;
    }
}

bool Resident::Learn() {
    const TutorialStage* const stage = Windows::Find<Tutorial>()->CurrentStage();
    // A game that doesn't teach may still have a stage; it is left alone then.
    if (!stage || !game_.teaches) return false;
    Note(Format("lesson {0}", stage->id));
    pupil_.FollowFinger();
    return true;
}

// The button that this is a part of, if a finger reaches it.
bool Resident::TapButtonOf(const Component& sign, const std::string& what, bool isOnce) {
    // Taps the button around a sign, and returns false without touching anything if that button is
    // missing, switched off, beyond the upper or lower edge, or covered by something else.
    const Ref<Button> button = sign.Object().GetAbove<Button>(false);
    if (!button || !button->IsInteractable()) return false;
    // On the picture of what is sold, a tap only tells about it.
    const Ref<PriceTag> price = button->Object().GetBelow<PriceTag>();
    const RectTransform& plate = (price ? price->Object() : button->Object()).Rect();
    const Vector2 place = plate.ToWorld(plate.LocalBox().Center()), screen = Screen::Get().Size();
    const Ref<Graphic> hit = Interface::Get().GraphicAt(place);
    // The topmost graphic at the place must belong to this very button, or the tap would hit
    // whatever lies over it.
    if (place.y < 0 || place.y > screen.y || !hit || hit->Object().GetAbove<Button>() != button) return false;
    // Remembered only after the button has proved to be reachable, so one that is covered now
    // keeps its one chance. The key holds the object's id, so the same word on another button has
    // a chance of its own.
    if (isOnce && !tapped_.insert(Format("{0} {1}", button->Object().Id(), what)).second) return false;
    Note(Format("{0} in {1}", what, WindowOf(sign)));
    game_.Run(1.5);
    game_.Tap(place);
    game_.Run(1);
    return true;
}

// What leads on is always tapped; once in a session what has a price, and what may find no room on a full board.
bool Resident::TakeWhatIsOffered() {
    for (const auto& [word, isPrice] : WelcomeWords)
        for (const auto& root : Scene::Get().Roots())
            for (const Ref<Text>& text : root->GetAllBelow<Text>())
                if (text->GetText() == LocalizedText::Localize(word) &&
                    TapButtonOf(*text, text->GetText(), isPrice || WindowOf(*text) == "BoardScreen"))
                    return true;
    return false;
}

// The shop and the album are longer than the screen. In the album everything that waits has a sign.
bool Resident::LookThroughPages() {
    if (const Ref<FamilyCollectionPopup> album = Windows::Find<FamilyCollectionPopup>(); Windows::IsOpen(album)) {
        // An award goes away when it is taken, so it may be tapped whenever it shows; a badge may
        // stay, so it is tapped once.
        for (const Ref<FamilyBoxChainCell>& cell : album->Object().GetAllBelow<FamilyBoxChainCell>())
            if (cell->collectionContainer->IsActive() && TapButtonOf(*cell->rewardIcon, "an award", false)) return true;
        for (const Ref<NotificationLabel>& badge : album->Object().GetAllBelow<NotificationLabel>())
            if (TapButtonOf(*badge, "something new", true)) return true;
    } else if (!Windows::IsOpen<BankMenu>()) {
        return false;
    } else if (habits_.spendsStars && SpendStars()) {
        return true;
    }
    // At most 16 pulls in a session, shared by shop and album. After that it returns false, and
    // Play turns to other things although the window may still be open.
    if (++pages_ > 16) return false;
    const Vector2 middle = Screen::Get().Size() * 0.5f;
    game_.Drag(middle - Vector2{0, 400}, middle + Vector2{0, 400});
    game_.Run(1);
    return true;
}

// In the shop, for whatever costs some: those that the repairs don't need.
bool Resident::SpendStars() {
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    // What is left after the dearest of the unlocked repairs: with 12 stars and repairs for 5 and
    // 8, 4 are to spare. If one needs more than there are, the number is negative and nothing is
    // bought.
    int spare = player.Stars();
    for (const QuestParamsStructure& quest : player.UnlockedQuestsParams())
        spare = std::min(spare, player.Stars() - quest.requiredStars);
    const Ref<Sprite> star = RewardPresentation::GetIcon({.assetKind = AssetKind::STARS});
    for (const Ref<PriceTag>& price : Windows::Find<BankMenu>()->Object().GetAllBelow<PriceTag>()) {
        const Image& icon = *price->Object().Find("Icon")->Get<Image>();
        const std::string& text = price->Object().Find("Label")->Get<Text>()->GetText();
        // The icon is checked before the label is read as a number: other prices may hold text for
        // which std::stoi throws.
        if (icon.IsActiveAndEnabled() && icon.GetSprite() == star && std::stoi(text) <= spare &&
            TapButtonOf(*price, "something for " + text + " stars", false))
            return true;
    }
    return false;
}

// While an event has a board, a part of the energy belongs to it.
bool Resident::ChangeBoard() {
    if (habits_.energyForEvents == 0 || !ScreenStateQuery().IsBoardFree(BoardScope::Any)) return false;
    const int taps = board_.Done().generatorTaps;
    if (ScreenStateQuery().IsBoardScope(BoardScope::Main)) {
        // Renewed at each look from the main board, so it holds the count of taps with which the
        // player left for the event.
        tapsBeforeEvent_ = taps;
        return VisitOnce("ToggleBoard");
    }
    // With a share of 50 and 120 taps on arrival, the player stays until 170, unless three moves
    // in a row find nothing to do.
    if (taps - tapsBeforeEvent_ < habits_.energyForEvents && idle_ < 3) return false;
    // The first time, the event's pass is looked at in place of leaving; the next call finds it
    // visited and goes back to the main board.
    if (!VisitOnce("BattlePass/Plate")) game_.Tap(*MergeMenu::Get().TasksPanel->toggleBoardCell);
    game_.Run(3);
    return true;
}

bool Resident::RepairHome() {
    const QuestManager& quests = GameRegister::Get<QuestManager>();
    const auto quest = quests.GetDearestCompletableQuest();
    const bool isHome = ScreenStateQuery().IsHomeFree();
    const Ref<SceneObject> marker = quest ? GameRegister::Get<SceneQuestManager>().GetMarker(quest->id) : nullptr;
    // A repair is running or the screen is covered: only time may pass now, but true is returned
    // so that Play does nothing else meanwhile.
    if (isHome && (quests.IsCompletingQuest || Hud::Get().screener->IsSelfActive())) {
        game_.Run(0.5);
    } else if (isHome && marker) {
        // The marker belongs to the world, so its finger point has to go through the camera above
        // it to become a place on the screen.
        const Vector3 place = marker->Get<QuestMarker>()->fingerPoint->Position();
        game_.Tap(marker->GetAbove<WorldCamera>()->ToScreen(place.Flat()));
        game_.Run(2);
    } else if (quest && ScreenStateQuery().IsBoardFree(BoardScope::Main)) {
        // From the main board the way home leads over this cell. Without it the repair has to
        // wait, and false lets the player go on with the board.
        const BoardGuest& way = *MergeMenu::Get().TasksPanel->metaCell;
        if (!way.IsActiveAndEnabled()) return false;
        game_.Tap(way);
        game_.Run(2);
    } else {
        return false;
    }
    return true;
}

bool Resident::VisitOnce(std::string_view name) {
    const Ref<SceneObject> thing = Hud::Get().Object().FindAnywhere(name);
    // The name is put into the set last, when the thing is known to be there. What isn't there yet
    // can still be visited later in the session.
    if (!thing || !thing->IsActive() || !visited_.insert(std::string(name)).second) return false;
    Note(Format("sees {0}", name));
    game_.Tap(*thing);
    game_.Run(3);
    return true;
}

bool Resident::LookAround() {
    if (ScreenStateQuery().IsHomeFree()) {
        // any_of stops at the first visit that succeeds, so each call sees one sight. When all
        // were seen or are missing, the way leads to the board.
        if (std::ranges::any_of(Sights, [&](const char* sight) { return VisitOnce(sight); })) return true;
        game_.Tap(*Hud::Get().mergeMenuButton);
        game_.Run(2);
        return true;
    }
    if (!ScreenStateQuery().IsBoardFree(BoardScope::Any)) return false;
    if (std::ranges::any_of(Chores, [&](const char* chore) { return VisitOnce(chore); })) return true;
    // "energy" shares the set of visited things, which limits this to one try per session, and
    // that only when the energy has run out.
    if (GameRegister::Get<PlayerProfile>().Energy() > 0 || !visited_.insert("energy").second) return false;
    board_.TapWithoutEnergy();
    game_.Run(1);
    return true;
}

}  // namespace hearth
