#include "Resident.h"

#include "board/screen/tasks/TasksPanel.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Text.h"
#include "engine/world/WorldCamera.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"
#include "quests/screen/cells/MetaCell.h"
#include "quests/screen/level/LevelUpBox.h"
#include "ui/hub/MainMenu.h"
#include "ui/hub/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

// What the player likes to read on a button, the best first.
constexpr const char* WelcomeWords[] = {"DialogNext", "QuestBoxComplete", "Take", "LetterThanks", "PriceFree",
                                        "ok",         "PriceVideo"};

// What is looked at once in a session: around the home, and under the board before the player gives up for now.
constexpr const char* Sights[] = {"WheelButton/Plate",     "MarathonButton", "RaceButton/Plate",
                                  "PiggyBankButton/Plate", "Collection",     "Repairs"};
constexpr const char* Chores[] = {"DailyCell", "RaceCell", "BattlePass/Plate", "Shop", "ToggleBoard", "Row/Back"};

}  // namespace

const Resident::Diary::Entry* Resident::Diary::Find(std::string_view what) const {
    const auto entry = std::ranges::find(news, what, &Entry::what);
    return entry == news.end() ? nullptr : &*entry;
}

std::string Resident::Diary::Text() const {
    std::string text;
    for (const Entry& entry : news)
        text += Format("session {0}, minute {1:0.0}: {2}\n", entry.session, entry.minute, entry.what);
    return text;
}

Resident::Resident(WholeGame& game, Diary& diary) : game_(game), diary_(diary), pupil_(game), board_(game) {
    ++diary_.session;
    GameRegister::Get<QuestManager>().QuestCompleted.Add(
        [this](const Shared<QuestResource>& quest) { Note(Format("repair {0}", quest->id)); });
}

void Resident::PlayFor(double minutes) {
    for (const double end = begin_ + minutes * 60; Clock::Get().Time() < end && idle_ < 10;) Play();
    diary_.minutes += (Clock::Get().Time() - begin_) / 60;
}

void Resident::Play() {
    LookForNews();
    if (Learn() || WatchVideo() || TakeWhatIsOffered() || LookThroughShop() || RepairHome()) return;
    if (ScreenStateQuery().IsHomeFree()) {
        LookAround();
        return;
    }
    const bool hasPlayed = board_.Play();
    game_.Run(0.7);
    idle_ = hasPlayed || LookAround() ? 0 : idle_ + 1;
}

void Resident::Note(const std::string& what) {
    if (diary_.Find(what)) return;
    diary_.news.push_back({diary_.session, diary_.minutes + (Clock::Get().Time() - begin_) / 60, what});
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

bool Resident::Learn() {
    const TutorialStage* const stage = Windows::Find<Tutorial>()->CurrentStage();
    if (!stage || !game_.teaches) return false;
    Note(Format("lesson {0}", stage->id));
    pupil_.FollowFinger();
    return true;
}

bool Resident::WatchVideo() {
    const LocalAdMediation& ads = OutsideServices::Local<LocalAdMediation>();
    if (!ads.Shown()) return false;
    game_.Run(1);
    if (ads.SecondsLeft() <= 0) game_.Tap(*Scene::Get().Find("CloseAd"));
    return true;
}

// What is to be read on a button that a finger reaches. Each is tapped once in a session, but what leads on always.
bool Resident::TakeWhatIsOffered() {
    const Vector2 screen = Screen::Get().Size();
    for (const char* const word : WelcomeWords) {
        for (const auto& root : Scene::Get().Roots()) {
            for (const Ref<Text>& text : root->GetAllBelow<Text>()) {
                if (text->GetText() != LocalizedText::Localize(word)) continue;
                const Vector2 place = text->GetTransform().Position().Flat();
                if (place.y < 0 || place.y > screen.y) continue;
                const Ref<Button> button = text->Object().GetAbove<Button>(false);
                const Ref<Graphic> hit = Interface::Get().GraphicAt(place);
                if (!button || !button->IsInteractable() || !hit || hit->Object().GetAbove<Button>() != button)
                    continue;
                const bool isPrice = std::string_view(word).starts_with("Price");
                if (isPrice && !tapped_.insert(Format("{0} {1}", button->Object().Id(), text->GetText())).second)
                    continue;
                const Ref<PopupWindow> window = text->Object().GetAbove<PopupWindow>();
                Note(Format("{0} in {1}", text->GetText(), window ? window->Object().Name() : root->Name()));
                game_.Run(1.5);
                game_.Tap(place);
                game_.Run(1);
                return true;
            }
        }
    }
    return false;
}

bool Resident::LookThroughShop() {
    if (!Windows::IsOpen<BankMenu>() || ++shopPages_ > 8) return false;
    const Vector2 middle = Screen::Get().Size() * 0.5f;
    game_.Drag(middle - Vector2{0, 400}, middle + Vector2{0, 400});
    game_.Run(1);
    return true;
}

bool Resident::RepairHome() {
    const QuestManager& quests = GameRegister::Get<QuestManager>();
    const auto quest = quests.GetDearestCompletableQuest();
    const bool isHome = ScreenStateQuery().IsHomeFree();
    const Ref<SceneObject> marker = quest ? GameRegister::Get<SceneQuestManager>().GetMarker(quest->id) : nullptr;
    if (isHome && (quests.IsCompletingQuest || MainMenu::Get().screener->IsSelfActive())) {
        game_.Run(0.5);
    } else if (isHome && marker) {
        const Vector3 place = marker->Get<QuestMarker>()->fingerPoint->Position();
        game_.Tap(marker->GetAbove<WorldCamera>()->ToScreen(place.Flat()));
        game_.Run(2);
    } else if (quest && ScreenStateQuery().IsBoardFree(BoardScope::Main)) {
        const MetaCell& way = *MergeMenu::Get().TasksPanel->metaCell;
        if (!way.IsActiveAndEnabled()) return false;
        game_.Tap(way);
        game_.Run(2);
    } else {
        return false;
    }
    return true;
}

bool Resident::VisitOnce(std::string_view name) {
    const Ref<SceneObject> thing = MainMenu::Get().Object().FindAnywhere(name);
    if (!thing || !thing->IsActive() || !visited_.insert(std::string(name)).second) return false;
    Note(Format("sees {0}", name));
    game_.Tap(*thing);
    game_.Run(3);
    return true;
}

bool Resident::LookAround() {
    if (ScreenStateQuery().IsHomeFree()) {
        if (std::ranges::any_of(Sights, [&](const char* sight) { return VisitOnce(sight); })) return true;
        game_.Tap(*MainMenu::Get().mergeMenuButton);
        game_.Run(2);
        return true;
    }
    if (!ScreenStateQuery().IsBoardFree(BoardScope::Any)) return false;
    if (std::ranges::any_of(Chores, [&](const char* chore) { return VisitOnce(chore); })) return true;
    if (GameRegister::Get<PlayerProfile>().Energy() > 0 || !visited_.insert("energy").second) return false;
    board_.TapWithoutEnergy();
    game_.Run(1);
    return true;
}

}  // namespace hearth
