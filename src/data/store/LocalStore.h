#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "data/store/Journal.h"
#include "engine/base/Event.h"

namespace hearth {

class StoredTable;

// The player's game on this device: a folder with a file for each table.
//
// What belongs together is saved together. An operation of the game may save several tables, each several times; that
// only marks them. Once in every frame, before it is drawn, all marked tables are written as one commit. So whatever
// the player has seen is there again after a crash or `kill -9`, a moment later also after a power cut, and no start
// ever finds one half of an operation.
//
// The commit itself goes into a journal; a thread carries it from there into the files of the tables. A full disk ends
// neither: what was saved stays as it is, and the commit is tried again.
class LocalStore {
public:
    // Takes up what the last run had committed.
    LocalStore();
    ~LocalStore();

    // Writes what is marked now. To be called before something is sent that the game must remember having sent.
    void Commit();
    // Commits, and waits until it all stands in the files of the tables. False when it can't be written now.
    bool Flush();
    // False while what the player does can't be kept on this device.
    bool CanSave() const;
    // With whether what the player does is kept from here on.
    Event<bool> CanSaveChanged;

private:
    friend class StoredTable;

    // The text as last committed; none when there is no such table or it can't be read. Such a file is laid aside.
    std::optional<std::string> Read(const std::string& table);
    void LayAside(const std::string& table, const std::exception& error);

    void Carry();

    const std::filesystem::path folder_;
    Journal journal_;
    std::vector<StoredTable*> changed_;
    double nextTry_ = 0;
    bool hasFailed_ = false;

    // Shared with the thread.
    std::mutex mutex_;
    std::condition_variable asked_, carried_;
    Journal::Tables waiting_, underWay_;  // newer than their files
    bool isAsked_ = false, isCarrying_ = false, isEnding_ = false;
    std::thread thread_;
};

}  // namespace hearth
