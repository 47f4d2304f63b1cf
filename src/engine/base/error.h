#pragma once
#include <exception>
#include <string>

#include "engine/base/format.h"
#include "engine/base/source_location.h"

// The exception type of the engine and the game. Carries an error message and the place in the code that threw it.
class Error : public std::exception {
public:
    explicit Error(std::string text, SourceLocation place = SourceLocation::here())
        : _text(static_cast<std::string&&>(text)), _place(place) {}
    template <class... Args>
    explicit Error(LocatedText text, const Args&... args) : _text(format(text.text, args...)), _place(text.place) {}
    const char* what() const noexcept override { return _text.c_str(); }
    const SourceLocation& place() const { return _place; }  // where the error was thrown

private:
    std::string _text;
    SourceLocation _place;
};
