/*
 * Goes through a text file line by line and hands complete pairs of name and text to the caller,
 * which alone remembers the names and so has to notice repeats.
 */
#include "engine/system/TextFile.h"

#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth {

void ReadTexts(const std::filesystem::path& path,
               const std::function<bool(std::string name, std::string text, int line)>& found) {
    std::ifstream file(path);
    if (!file) LogError(path.string() + ": cannot be read");
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        const auto complain = [&](std::string_view what) {
            LogError(Format("{0}:{1}: {2}", path.string(), number, what));
        };
        std::string_view content = line;
        // Some editors put this byte order mark at the start of a file; left there, it would
        // become part of the first name or hide a leading "#".
        if (number == 1 && content.starts_with("\xEF\xBB\xBF")) content.remove_prefix(3);
        content = Trim(content);
        if (content.empty() || content.front() == '#') continue;
        // Only the first sign splits the line: "a = b = c" gives the name "a" and the text "b =
        // c".
        const std::size_t sign = content.find('=');
        if (sign == std::string_view::npos) {
            complain("no \"=\"");
            continue;
        }
        const std::string_view name = Trim(content.substr(0, sign)), text = Trim(content.substr(sign + 1));
        if (name.empty() || text.empty())
            complain(name.empty() ? "no name before the \"=\"" : "no text after the \"=\"");
        else if (!found(std::string(name), Replace(text, "\\n", "\n"), number))
            complain("\"" + std::string(name) + "\" is there twice");
    }
}

}  // namespace hearth
