#pragma once
#include <string>

#include "engine/base/format.h"

struct Failure {
    std::string text;
};

// Creates a Failure with a formatted error message: return fail("{} is not an image", path);
template <class... Args>
Failure fail(std::string_view text, const Args&... args) {
    return {format(text, args...)};
}

struct Done {};

// The result of an operation: its value or, after a failure, an error message.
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

    T value{};  // the type's default value after a failure
    std::string error;
    bool failed = false;
};
