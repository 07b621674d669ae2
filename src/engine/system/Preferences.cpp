/*
 * Keeps the player's preferences as typed values in memory, backed by one JSON file. The
 * constructor reads the file, the getters and setters work on values_ alone, and only Save writes.
 * hasChanged_ links them: it is set by real changes and lets Save skip a needless write.
 */
#include "engine/system/Preferences.h"

#include <boost/json.hpp>
#include <cmath>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

std::filesystem::path File() {
    return DataFolder() / "preferences.json";
}

}  // namespace

Preferences& Preferences::Get() {
    return Engine::Part<Preferences>();
}

Preferences::Preferences() {
    try {
        const std::optional<std::string> text = ReadFile(File());
        // Without a file there is nothing to load, and every getter gives its default.
        if (!text) return;
        // A text from outside with broken letters must not cost the player all the others.
        boost::json::parse_options options;
        options.allow_invalid_utf8 = true;
        const boost::json::value all = boost::json::parse(*text, {}, options);
        // Throws if the JSON is no object, which then counts as unreadable. Values of other kinds,
        // such as true or null, are skipped and so are missing from the next save.
        for (const auto& [key, value] : all.as_object()) {
            if (value.is_string())
                values_.emplace(key, std::string(value.get_string()));
            else if (value.is_int64())
                values_.emplace(key, static_cast<std::int32_t>(value.get_int64()));
            else if (value.is_double())
                values_.emplace(key, static_cast<float>(value.get_double()));
        }
    } catch (const std::exception& error) {
        values_.clear();
        // Moved out of the way, so that the next Save doesn't write over what might still be
        // rescued.
        LayAside(File());
        LogError("the preferences can't be read and are laid aside: " + std::string(error.what()));
    }
}

std::string Preferences::Text(std::string_view key, std::string_view byDefault) const {
    const auto found = values_.find(key);
    // A value of another type counts as absent: after SetInt, Text gives the default and doesn't
    // convert the number.
    const std::string* value = found == values_.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : std::string(byDefault);
}

std::int32_t Preferences::Int(std::string_view key, std::int32_t byDefault) const {
    const auto found = values_.find(key);
    const std::int32_t* value = found == values_.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
    return value ? *value : byDefault;
}

float Preferences::Float(std::string_view key, float byDefault) const {
    const auto found = values_.find(key);
    const float* value = found == values_.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : byDefault;
}

void Preferences::SetText(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}
void Preferences::SetInt(std::string_view key, std::int32_t value) {
    Set(key, value);
}
void Preferences::SetFloat(std::string_view key, float value) {
    Set(key, std::isfinite(value) ? value : 0);  // JSON has no other numbers
}

void Preferences::Set(std::string_view key, Value value) {
    const auto found = values_.find(key);
    // Setting 5 where 5 is stored changes nothing and causes no write. The type counts too, so the
    // float 5 replaces the int 5.
    if (found == values_.end())
        values_.emplace(key, std::move(value));
    else if (found->second != value)
        found->second = std::move(value);
    else
        return;
    hasChanged_ = true;
}

void Preferences::Delete(std::string_view key) {
    const auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    hasChanged_ = true;
}

bool Preferences::Save() {
    if (!hasChanged_) return true;
    boost::json::object object;
    // An int is stored as a 64-bit integer and a float as a double, the kinds that the constructor
    // looks for.
    for (const auto& [key, value] : values_) std::visit([&](const auto& each) { object.emplace(key, each); }, value);
    try {
        ReplaceFile(File(), boost::json::serialize(object));
    } catch (const FileError& error) {
        LogException(error, "saving the preferences");
        return false;
    }
    // Reached only after a successful write, so a failed one is tried again by the next Save.
    hasChanged_ = false;
    return true;
}

}  // namespace hearth
