#pragma once

#include <exception>
#include <string_view>

namespace hearth {

// A log that can be switched by level, for code that is shared between programs.
class ILog {
public:
    virtual ~ILog() = default;

    virtual void Trace(std::string_view message) = 0;
    virtual void Debug(std::string_view message) = 0;
    virtual void Info(std::string_view message) = 0;
    virtual void Warn(std::string_view message) = 0;
    virtual void Error(std::string_view message) = 0;
    virtual void Error(std::string_view message, const std::exception& error) = 0;

    virtual bool IsTraceEnabled() const = 0;
    virtual bool IsDebugEnabled() const = 0;
    virtual bool IsInfoEnabled() const = 0;
    virtual bool IsWarnEnabled() const = 0;
    virtual bool IsErrorEnabled() const = 0;
};

// Writes to the console only. Warnings are always written.
class ConsoleLog final : public ILog {
public:
    bool isTraceEnabled = false, isDebugEnabled = false, isInfoEnabled = true, isErrorEnabled = true;

    void Trace(std::string_view message) override;
    void Debug(std::string_view message) override;
    void Info(std::string_view message) override;
    void Warn(std::string_view message) override;
    void Error(std::string_view message) override;
    void Error(std::string_view message, const std::exception& error) override;

    bool IsTraceEnabled() const override { return isTraceEnabled; }
    bool IsDebugEnabled() const override { return isDebugEnabled; }
    bool IsInfoEnabled() const override { return isInfoEnabled; }
    bool IsWarnEnabled() const override { return true; }
    bool IsErrorEnabled() const override { return isErrorEnabled; }
};

namespace LogFactory {

// Everybody shares one log, whatever they call theirs: its switches hold for all.
ConsoleLog& GetLogger(std::string_view name = {});

}  // namespace LogFactory

}  // namespace hearth
