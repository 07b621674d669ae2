#pragma once

#include <exception>
#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

namespace hearth {

class CsvRecord;

// The game's diary on the device, to read after something went wrong: `logs/Application.log` in the data folder, with
// the lines of the current day. Writing a line costs the caller a moment in memory; a thread of its own brings it to
// the disk. With `toConsole` the bare message goes to the console too. Any thread may write.
//
// Tokens and keys are masked by whoever writes them; so are line breaks in what came from outside.
namespace MobileLogger {

// Until start-up calls this the lines wait in memory. At the program's end the last ones are written.
void Open(const std::filesystem::path& dataFolder = DataFolder());

void Log(std::string_view message, bool toConsole = false);
void Warning(std::string_view message, bool toConsole = false);
void Error(std::string_view message, bool toConsole = false);
// With the error's kind, message and road of calls. The message may be empty.
void Error(std::string_view message, const std::exception& error, bool toConsole = false);

// "1772978707125;tap;3;..." for those who count events.
void LogEvent(std::string_view name, int value, std::initializer_list<TextValue> args = {});
void LogRecord(const CsvRecord& record);

// Writes everything now. What cannot be written is kept, the newest megabyte of it, and tried again with the next line.
void Flush();
std::string ReadAll();

}  // namespace MobileLogger

}  // namespace hearth
