#pragma once
#include <exception>
#include <string>

#include "engine/base/format.h"

// What the engine and the game throw, with a sentence that says what went wrong.
class Error : public std::exception {
public:
    explicit Error(std::string text) : _text(static_cast<std::string&&>(text)) {}
    template <class... Args>
    explicit Error(std::string_view text, const Args&... args) : _text(format(text, args...)) {}
    const char* what() const noexcept override { return _text.c_str(); }

private:
    std::string _text;
};
