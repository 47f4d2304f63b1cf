#pragma once
#include <string>

#include "engine/base/format.h"

struct Failure {
    std::string text;
};

// Gives up with a sentence: return fail("{} is no picture", path);
template <class... Args>
Failure fail(std::string_view text, const Args&... args) {
    return {format(text, args...)};
}

struct Done {};

// What an operation gave, or a sentence that says what went wrong.
//
//     Result<std::string> text = readFile(path);
//     if (!text) return logError("{}", text.error);
//     use(*text);
template <class T = Done>
struct [[nodiscard]] Result {
    Result(T v) : value(static_cast<T&&>(v)) {}
    Result(Failure failure) : error(static_cast<std::string&&>(failure.text)), failed(true) {}
    explicit operator bool() const { return !failed; }
    T& operator*() { return value; }
    const T& operator*() const { return value; }
    T* operator->() { return &value; }
    const T* operator->() const { return &value; }

    T value{};  // a fresh one after a failure
    std::string error;
    bool failed = false;
};
