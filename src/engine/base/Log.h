#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace hearth {

enum class LogKind { Message, Warning, Error, Exception, Assertion };

struct LogLine {
    LogKind kind;
    std::string message;
    std::string trace;  // of errors only
};

// The console. Any thread may write; what must not be printed (tokens, keys) is masked by whoever writes it.
void LogMessage(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
// `where` says what was being done, for example the path of the object whose callback failed.
void LogException(const std::exception& error, std::string_view where = {});
void LogAssertion(std::string_view text);

// Hears every line, on the thread that wrote it, until the handle is let go.
class LogListener {
public:
    explicit LogListener(std::function<void(const LogLine&)> heard);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;

private:
    int id_;
};

// What is printed; listeners hear every line all the same. Nothing for tests that cause errors on purpose.
void PrintLog(bool print);
// Players see warnings and errors only.
void PrintOnlyProblems();

}  // namespace hearth
