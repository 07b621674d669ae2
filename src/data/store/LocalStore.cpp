/*
 * Carries marked tables from memory into the journal, and from there into their files. Commit
 * turns them into text, appends them as one entry and leaves them in waiting_; Carry, on its own
 * thread, takes them over as underWay_, replaces the files and then restarts the journal. The
 * mutex guards both maps, the flags, and appending to and restarting the journal. What is marked,
 * nextTry_ and hasFailed_ are used without it by Commit, so Commit and Flush belong on one thread.
 */
#include "data/store/LocalStore.h"

#include "core/logging/MobileLogger.h"
#include "data/store/StoredTable.h"
#include "data/store/TableFile.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/frame/Engine.h"
#include "engine/system/Application.h"

namespace hearth {

namespace {

// In bytes, 1,048,576.
constexpr std::int64_t largestJournal = 1 << 20;

// The makers hear of it too: they get what the console says.
void Report(const std::string& what, const std::exception& error) {
    MobileLogger::Error(what, error, true);
}

}  // namespace

LocalStore::LocalStore() : folder_(DataFolder() / "ostrel-db"), journal_(folder_ / "journal") {
    for (const std::filesystem::path& place : {folder_, folder_ / "journal"}) MakeWritable(place);
    waiting_ = journal_.Read();
    // What the last run left goes into the files at once. The thread starts only after this, so no
    // lock is needed here.
    isAsked_ = !waiting_.empty();
    thread_ = std::thread(&LocalStore::Carry, this);
    Engine::Get().At(Phase::Layout, [this] { Commit(); });
    Application::Get().Saving.Add([this] { Commit(); });
}

LocalStore::~LocalStore() {
    {
        std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    asked_.notify_one();
    thread_.join();
}

std::optional<std::string> LocalStore::Read(const std::string& table) {
    const std::filesystem::path file = folder_ / table;
    try {
        std::unique_lock lock(mutex_);
        // The order counts: a table committed again while its older text is being written stands
        // in both, and waiting_ has the newer one.
        for (const Journal::Tables* newer : {&waiting_, &underWay_})
            if (const auto found = newer->find(table); found != newer->end()) return found->second;
        lock.unlock();
        if (const auto content = ReadFile(file)) return UnpackTable(*content);
    } catch (const std::exception& error) {
        LayAside(table, error);
    }
    return std::nullopt;
}

void LocalStore::LayAside(const std::string& table, const std::exception& error) {
    Report("Error loading table " + table + ":", error);
    hearth::LayAside(folder_ / table);
}

void LocalStore::Commit() {
    if (changed_.empty() || Clock::Get().RealTime() < nextTry_) return;
    Journal::Tables tables;
    for (StoredTable* table : changed_) tables.emplace(table->Name(), table->ToText());
    try {
        std::lock_guard lock(mutex_);
        // Comes first: when it throws, waiting_ is unchanged and the tables stay marked for the
        // next try.
        journal_.Append(tables);
        while (!tables.empty()) {
            auto table = tables.extract(tables.begin());
            waiting_.insert_or_assign(table.key(), std::move(table.mapped()));
        }
        isAsked_ = true;
    } catch (const FileError& error) {
        // The tries are a second apart, not one in every frame, and only the first failure in a
        // row is reported.
        nextTry_ = Clock::Get().RealTime() + 1;
        if (std::exchange(hasFailed_, true)) return;
        Report("The game can't be saved now", error);
        return CanSaveChanged.Raise(false);
    }
    changed_.clear();
    asked_.notify_one();
    // Raised without the lock, so a listener may call the store again.
    if (std::exchange(hasFailed_, false)) CanSaveChanged.Raise(true);
}

bool LocalStore::CanSave() const {
    return !hasFailed_ && !IsDiskFull(DataFolder());
}

bool LocalStore::Flush() {
    nextTry_ = 0;
    Commit();
    std::unique_lock lock(mutex_);
    // Asks even when nothing was marked, so that tables left over from a failed carrying are tried
    // again.
    isAsked_ = true;
    asked_.notify_one();
    carried_.wait(lock, [this] { return !isAsked_ && !isCarrying_; });
    return waiting_.empty() && changed_.empty();
}

void LocalStore::Carry() {
    bool hasFailed = false;
    std::unique_lock lock(mutex_);
    for (;;) {
        asked_.wait(lock, [this] { return isAsked_ || isEnding_; });
        // A request made before the end is still carried out; the thread leaves only when none is
        // open.
        if (!isAsked_) return;
        isAsked_ = false;
        isCarrying_ = true;
        underWay_ = std::exchange(waiting_, {});
        // Commits go on while the files are written; they fill the waiting_ that was just emptied.
        lock.unlock();
        try {
            // The entries must be on the disk before the files change, or a power cut could leave
            // some tables new and others old.
            journal_.Flush();
            for (const auto& [name, text] : underWay_) ReplaceFile(folder_ / name, PackTable(text));
            lock.lock();
            underWay_.clear();
            hasFailed = false;
            // While commits follow each other without a pause the journal only has to stay small.
            if (waiting_.empty() || journal_.Size() > largestJournal) journal_.Restart(waiting_);
        } catch (const std::exception& error) {
            if (!std::exchange(hasFailed, true)) Report("The saved game stays in the journal", error);
            // The failure may have come from Restart, with the lock already held.
            if (!lock) lock.lock();
            waiting_.merge(underWay_);  // those that are newer stay
            underWay_.clear();
        }
        isCarrying_ = false;
        carried_.notify_all();
    }
}

}  // namespace hearth
