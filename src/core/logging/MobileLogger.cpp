/*
 * Gathers log lines in memory and writes them to a file on a thread of its own. Log stamps a line,
 * adds it to the buffer and wakes Work, which calls Flush; that one takes the whole buffer and
 * appends it through File. Until Open has set the path, lines just wait in the buffer. The file
 * holds one local day: the first write of another day empties it.
 */
#include "core/logging/MobileLogger.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <thread>
#include <utility>

#include "core/logging/CsvRecord.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace hearth::MobileLogger {

namespace {

constexpr std::size_t MostKept = 1 << 20;

// fileMutex guards path and hasFailed, and is recursive because ReadAll calls Flush while it holds
// it. bufferMutex guards the buffer alone.
struct State {
    // Where both are held, the file's comes first: a line never waits for the disk.
    std::recursive_mutex fileMutex;
    std::filesystem::path path;
    bool hasFailed = false;

    std::mutex bufferMutex;
    std::string buffer;

    std::atomic<bool> isOpen = false;
    std::atomic<bool> isFlushPending = false;
    std::once_flag worker;
};

State& TheState() {
    static State& state = *new State;  // the worker may still write while the program ends
    return state;
}

// Drops whole lines from the front when there are too many, a quarter at once.
void KeepNewest(std::string& buffer) {
    if (buffer.size() <= MostKept) return;
    // With 1,048,577 bytes the search starts at 262,145, so at most 786,431 are left, beginning
    // with a whole line. If no line ends after that point, min turns npos into the last byte and
    // everything goes.
    const std::size_t end = buffer.find('\n', buffer.size() - MostKept / 4 * 3);
    buffer.erase(0, std::min(end, buffer.size() - 1) + 1);
}

std::chrono::sys_days LocalDay(DateTime date) {
    // The offset is added before rounding down: 23:30 UTC at +2 hours belongs to the next day.
    return std::chrono::floor<std::chrono::days>(date + Clock::Get().ZoneOffset());
}

class File {
public:
    explicit File(const std::filesystem::path& path)
        : descriptor_(open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, S_IRUSR | S_IWUSR)) {}
    ~File() {
        if (descriptor_ >= 0) close(descriptor_);
    }

    // All of the text, or nothing. The file keeps the date of the game's own clock, which may be another than the
    // machine's: by it the next line knows whether a new day has begun.
    bool Append(std::string_view text) {
        struct stat before{};
        if (descriptor_ < 0 || fstat(descriptor_, &before) != 0) return false;
        const DateTime now = Clock::Get().Now();
        const std::chrono::sys_time<std::chrono::seconds> written(std::chrono::seconds(before.st_mtim.tv_sec));
        // A file last written on another day is cut to nothing; on the same day the cut to its
        // present size changes nothing.
        const off_t end = LocalDay(written) == LocalDay(now) ? before.st_size : 0;
        if (ftruncate(descriptor_, end) != 0) return false;
        while (!text.empty()) {
            const ssize_t count = write(descriptor_, text.data(), text.size());
            if (count > 0) {
                text.remove_prefix(static_cast<std::size_t>(count));
            } else if (errno != EINTR) {
                // Takes back what was written in part, since Flush keeps the whole text for
                // another try and its start would otherwise be there twice.
                [[maybe_unused]] const int ignored = ftruncate(descriptor_, end);
                return false;
            }
        }
        const auto seconds = std::chrono::floor<std::chrono::seconds>(now).time_since_epoch().count();
        const timespec times[] = {{seconds, 0}, {seconds, 0}};
        futimens(descriptor_, times);
        return true;
    }

private:
    int descriptor_;
};

void Work() {
    State& state = TheState();
    for (;;) {
        state.isFlushPending.wait(false);
        // Before the buffer is taken, so that a line which comes meanwhile wakes this thread again.
        state.isFlushPending = false;
        Flush();
    }
}

std::string FullText(const std::exception& error) {
    const auto* ours = dynamic_cast<const hearth::Error*>(&error);
    return ours ? ours->Type() + ": " + ours->Message() + "\n" + ours->Trace() : error.what();
}

}  // namespace

void Open(const std::filesystem::path& dataFolder) {
    State& state = TheState();
    {
        std::lock_guard lock(state.fileMutex);
        const std::filesystem::path folder = dataFolder / "logs";
        std::error_code failure;
        std::filesystem::create_directories(dataFolder, failure);
        if (mkdir(folder.c_str(), S_IRWXU) != 0 && errno != EEXIST)
            LogWarning("MobileLogger can't create directory >>> " + folder.string());
        state.path = folder / "Application.log";
        for (const std::filesystem::path& place : {folder, state.path}) MakeWritable(place);
        state.isOpen = true;
        state.hasFailed = false;
        LogMessage("MobileLogger file >>> " + state.path.string());
    }
    // Open may be called again with another folder; the thread and the last flush at exit are set
    // up just once.
    std::call_once(state.worker, [] {
        std::thread(Work).detach();
        std::atexit(Flush);
    });
    Flush();
}

void Log(std::string_view message, bool toConsole) {
    State& state = TheState();
    {
        std::lock_guard lock(state.bufferMutex);
        // The time is read under the lock, so the lines stand in the order of their stamps as long
        // as the clock doesn't go back.
        state.buffer +=
            Format("{0:HH:mm:ss.fffzzz}  {1}\n", TextValue(Clock::Get().Now(), Clock::Get().ZoneOffset()), message);
        if (!state.isOpen) KeepNewest(state.buffer);
    }
    // Only the line that turns the flag from false to true wakes the worker: three lines in quick
    // succession may cost one write.
    if (!state.isFlushPending.exchange(true)) state.isFlushPending.notify_one();
    if (toConsole) LogMessage(message);
}

void Warning(std::string_view message, bool toConsole) {
    Log("WARNING: " + std::string(message));
    if (toConsole) LogWarning(message);
}

void Error(std::string_view message, bool toConsole) {
    Log("ERROR: " + std::string(message));
    if (toConsole) LogError(message);
}

void Error(std::string_view message, const std::exception& error, bool toConsole) {
    // With a blank message the error's text follows "ERROR: " directly, without an empty first
    // line.
    const bool isBlank = Trim(message).empty();
    Log("ERROR: " + std::string(message) + (isBlank ? "" : "\n") + FullText(error));
    if (!toConsole) return;
    if (!isBlank) LogError(message);
    LogException(error);
}

void LogEvent(std::string_view name, int value, std::initializer_list<TextValue> args) {
    std::string line = Format("{0};{1};{2}", TimeUtils::NowMillis(), name, value);
    for (const TextValue& arg : args) line += ";" + arg.ToText();
    Log(line);
}

void LogRecord(const CsvRecord& record) {
    Log(record.ToCsv());
}

void Flush() {
    State& state = TheState();
    std::lock_guard fileLock(state.fileMutex);
    if (state.path.empty()) return;
    std::string text;
    {
        std::lock_guard lock(state.bufferMutex);
        // The swap is all that is done under this lock, so other threads can go on logging during
        // the write.
        text.swap(state.buffer);
    }
    if (text.empty() || File(state.path).Append(text)) {
        state.hasFailed = false;
        return;
    }
    const std::string reason = std::strerror(errno);
    {
        std::lock_guard lock(state.bufferMutex);
        // In front of the lines that came meanwhile, which keeps the order. The next try comes
        // with the next flush; until then KeepNewest bounds what piles up.
        state.buffer.insert(0, text);
        KeepNewest(state.buffer);
    }
    // Of several failures in a row only the first gives a warning.
    if (!std::exchange(state.hasFailed, true)) LogWarning("MobileLogger can't write: " + reason);
}

std::string ReadAll() {
    State& state = TheState();
    std::lock_guard lock(state.fileMutex);
    // Brings the waiting lines into the file first. The lock is held until the file is read, so no
    // other write comes between.
    Flush();
    return ReadFile(state.path).value_or(std::string());
}

}  // namespace hearth::MobileLogger
