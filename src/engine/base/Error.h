#pragma once

#include <array>
#include <exception>
#include <source_location>
#include <string>

namespace hearth {

// A failure that game code may survive: the engine ends the callback in which it was thrown, logs it and goes on.
// It knows its kind, what was wrong, and the road of calls that led to it.
class Error : public std::exception {
public:
    explicit Error(std::string message, std::source_location where = std::source_location::current())
        : Error("Error", std::move(message), where) {}

    const char* what() const noexcept override { return message_.c_str(); }
    const std::string& Message() const { return message_; }
    const std::string& Type() const { return type_; }

    // One call a line, the innermost first; that one ends in "(file:line)". Names are only looked up here.
    std::string Trace() const;

protected:
    Error(std::string type, std::string message, std::source_location where);

private:
    std::string type_;
    std::string message_;
    std::source_location where_;
    std::array<void*, 24> frames_;
    int frameCount_;
};

// Use of a reference that points to nothing, or to something that was destroyed.
class NullReferenceError : public Error {
public:
    explicit NullReferenceError(std::string message, std::source_location where = std::source_location::current())
        : Error("NullReferenceError", std::move(message), where) {}
};

class IndexError : public Error {
public:
    explicit IndexError(std::string message, std::source_location where = std::source_location::current())
        : Error("IndexError", std::move(message), where) {}
};

class ArgumentError : public Error {
public:
    explicit ArgumentError(std::string message, std::source_location where = std::source_location::current())
        : Error("ArgumentError", std::move(message), where) {}
};

// A text that is not what it should be: a number, a date, a format, a document.
class FormatError : public Error {
public:
    explicit FormatError(std::string message, std::source_location where = std::source_location::current())
        : Error("FormatError", std::move(message), where) {}
};

// For an index that comes from outside: throws IndexError where operator[] would read beyond the end.
template <class List>
decltype(auto) At(List& list, long long index, std::source_location where = std::source_location::current()) {
    if (index < 0 || index >= static_cast<long long>(std::size(list)))
        throw IndexError("index " + std::to_string(index) + " of " + std::to_string(std::size(list)), where);
    return list[static_cast<std::size_t>(index)];
}

}  // namespace hearth
