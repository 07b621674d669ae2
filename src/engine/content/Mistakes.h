#pragma once

#include <string>
#include <vector>

namespace hearth {

// What is wrong in files that people write by hand. A reader notes every mistake and goes on, so that all of them are
// told in one go.
class Mistakes {
public:
    struct Mistake {
        std::string file;
        int line;  // 0: the file as a whole
        std::string text;

        std::string ToText() const { return file + (line ? ":" + std::to_string(line) : "") + ": " + text; }
    };

    void Add(std::string file, int line, std::string text);
    // By file and line.
    const std::vector<Mistake>& All() const { return all_; }
    bool IsEmpty() const { return all_.empty(); }
    // One error line for each.
    void Log() const;

private:
    std::vector<Mistake> all_;
};

// For messages about a name that nobody knows: ", did you mean "sprite"?" when one of the known ones is close to it,
// else nothing.
std::string Suggestion(std::string_view unknown, const std::vector<std::string_view>& known);

}  // namespace hearth
