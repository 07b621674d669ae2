/*
 * Builds screenplays from the rows of the table and plays them as routines on the host. Run starts
 * Play, which clears the stage, goes through the acts in PlayActs, and then reports the end.
 * Screenplays and contexts are shared, so that a routine under way keeps its own when the tables
 * are read again or another run begins. Init has to come before the first Run.
 */
#include "story/screenplay/ScreenplayManager.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/logging/ErrorReporter.h"
#include "core/logging/MobileLogger.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Guard.h"
#include "engine/system/Device.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "story/screenplay/ScreenplayContext.h"
#include "story/screenplay/ScreenplayLog.h"

namespace hearth {

ScreenplayManager::ScreenplayManager() {
    ParseAll();
    GameRegister::Get<ResourceManager>().ScreenplayActsChanged.Add(this, &ScreenplayManager::ParseAll);
}

void ScreenplayManager::Init(Component& host, Ref<SceneObjectsContainer> home) {
    host_ = &host;
    home_ = home;
}

// --- The tables ---

void ScreenplayManager::ParseAll() {
    // Sorted by the number of the act, whatever their order in the table; rows with equal numbers
    // keep the order in which they came.
    std::map<int, Rows> rows;
    for (const ScreenplayActResource& row : GameRegister::Get<ResourceManager>().ScreenplayActs())
        rows[row.screenplayId].emplace(row.actNumber, row);
    screenplays_.clear();
    for (const auto& [id, acts] : rows) Parse(id, acts);
    if (Device::Get().IsDebugBuild()) LogMessage(Format("Loaded configs of {0} screenplays", screenplays_.size()));
}

// One row with a fault takes its whole screenplay away, and no other.
void ScreenplayManager::Parse(int id, const Rows& rows) {
    try {
        const auto screenplay = MakeShared<Screenplay>();
        screenplay->Id = id;
        for (const auto& [number, row] : rows) screenplay->Acts.push_back(ScreenplayActFactory::Create(row));
        // Entered only when all acts are made, so a constructor that throws leaves no half
        // screenplay behind.
        screenplays_[id] = screenplay;
    } catch (const std::exception& error) {
        MobileLogger::Error(Format("Failed to parse screenplay #{0}, it will be skipped", id), error, true);
        ErrorReporter::ReportException(error, false);
    }
}

Shared<Screenplay> ScreenplayManager::Get(int id) const {
    const auto found = screenplays_.find(id);
    return found == screenplays_.end() ? nullptr : found->second;
}

// --- Playing ---

std::shared_ptr<IScreenplayContext> ScreenplayManager::CurrentContext() const {
    return current_.context;
}

bool ScreenplayManager::Run(int id, const Quest& quest, Action callback) {
    const Shared<Screenplay> screenplay = Get(id);
    // Checked before anything is stopped: a refused call leaves the current screenplay playing.
    if (!screenplay || !host_ || !home_) return false;
    StopCurrent();
    const Context context = std::make_shared<ScreenplayContext>(id, quest, home_);
    const RoutineHandle routine = host_->StartRoutine(Play(screenplay, context, std::move(callback)));
    current_ = {screenplay, context, routine};
    return true;
}

void ScreenplayManager::StopCurrent() {
    // Done even when no screenplay is current, since acts that nobody waits for can outlast
    // theirs. The list is emptied before the first is stopped.
    for (const RoutineHandle act : std::exchange(unawaited_, {})) act.Stop();
    if (!current_.screenplay) return;
    // A copy, because OnFinished clears current_, and its listeners still need the screenplay and
    // the context.
    const Current stopped = current_;
    stopped.routine.Stop();
    OnFinished(*stopped.screenplay, stopped.context, false);
}

void ScreenplayManager::OnFinished(const Screenplay& screenplay, const Context& context, bool isWhole) {
    ScreenplayFinished.Raise(screenplay, context->Quest(), isWhole);
    // Contexts are compared, not screenplays, because each run has its own, even of the same
    // screenplay. Another run that has become current meanwhile is left alone.
    if (current_.context == context) current_ = {};
}

// Whoever has it played waits for its end, so that comes whatever happens in an act.
Routine ScreenplayManager::Play(Shared<Screenplay> screenplay, Context context, Action callback) {
    screenplay->IsPlayed = false;
    ScreenplayLog::Log(*context, "Started...");
    ScreenplayStarted.Raise(*screenplay, context->Quest());
    bool isWhole = false;
    try {
        // Inside the try block, so that a failure while people are hidden also leads to the
        // regular end below.
        context->CharactersController().Prepare(screenplay->Acts, *context);
        co_await PlayActs(screenplay, context);
        isWhole = true;
    } catch (const std::exception& error) {
        LogException(error, ScreenplayLog::NameOf(*context));
    }
    // Also true after an exception; whether all acts were played is told by isWhole alone.
    screenplay->IsPlayed = true;
    // Nobody waits for this check, the end goes on at once. The lambda holds the context, whose
    // sound tracker is therefore still there when the time comes.
    Wait::ForSeconds(0.55, [context] { context->SoundTracker().Validate(); });
    Guard([&] { callback(); }, [&] { return ScreenplayLog::NameOf(*context); });
    OnFinished(*screenplay, context, isWhole);
    ScreenplayLog::Log(*context, "...Finished");
}

// Both pointers are taken by value: the routine outlives the call, and references could dangle
// after its first wait.
Routine ScreenplayManager::PlayActs(Shared<Screenplay> screenplay, Context context) {
    for (const auto& act : screenplay->Acts) {
        Routine played = PlayAct(screenplay, context, *act);
        // If act 1 has this flag and act 2 hasn't, both are under way together, and act 3 waits
        // for act 2 only. The handle is kept so that StopCurrent can end act 1. An exception from
        // an awaited act leaves the loop, and the remaining acts aren't played.
        if (act->Has(ActFlags::FireAndForget))
            unawaited_.push_back(host_->StartRoutine(std::move(played)));
        else
            co_await std::move(played);
    }
}

// It may outlast its screenplay, and keeps that alive.
Routine ScreenplayManager::PlayAct(Shared<Screenplay> screenplay, Context context, ScreenplayAct& act) {
    const std::string name = Format("Act#{0}({1})", act.Row.actNumber, EnumName(act.Row.actType));
    ScreenplayLog::Log(*context, name + " – Starting...");
    ActStarted.Raise(screenplay->Id, act.Row.actType, act.Row.actNumber);
    // The casts rely on IsInstant alone, so an act has to derive from the class that matches its
    // answer.
    if (act.IsInstant())
        static_cast<InstantScreenplayAct&>(act).Execute(*context);
    else
        co_await static_cast<WaitingScreenplayAct&>(act).Execute(*context);
    ScreenplayLog::Log(*context, name + " – ...Finished");
}

}  // namespace hearth
