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

}  // namespace hearth
