#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>

namespace hearth {

// Small things that the game remembers between runs, by name: switches, the language, who is signed in. They are kept
// in "preferences.json" of the data folder. A name that is not there, or that holds a value of another kind, reads as
// the default.
class Preferences {
public:
    Preferences();
    static Preferences& Get();

    std::string Text(std::string_view key, std::string_view byDefault = {}) const;
    std::int32_t Int(std::string_view key, std::int32_t byDefault = 0) const;
    float Float(std::string_view key, float byDefault = 0) const;

    void SetText(std::string_view key, std::string_view value);
    void SetInt(std::string_view key, std::int32_t value);
    void SetFloat(std::string_view key, float value);

    bool Has(std::string_view key) const { return values_.contains(key); }
    void Delete(std::string_view key);

    // All changes are on disk when this returns true. When they can't be written it logs why, the file stays as it was,
    // and the next call tries again. Application::End saves too, so only what must survive a crash has to.
    bool Save();

private:
    using Value = std::variant<std::string, std::int32_t, float>;

    void Set(std::string_view key, Value value);

    std::map<std::string, Value, std::less<>> values_;
    bool hasChanged_ = false;
};

}  // namespace hearth
