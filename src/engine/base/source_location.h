#pragma once
#include <string>
#include <string_view>
#include <type_traits>

// A position in the source code. As a default argument, SourceLocation::here() returns the position of the call.
struct SourceLocation {
    const char* file = "";
    const char* function = "";
    int line = 0;

    static constexpr SourceLocation here(const char* file = __builtin_FILE(),
                                         const char* function = __builtin_FUNCTION(), int line = __builtin_LINE()) {
        return {file, function, line};
    }
    std::string text() const;  // "Write (src/core/save/SaveFile.cpp:81)"
};

// A string and the source location of the call that passed it. Variadic functions such as logInfo need this, because
// they cannot have a defaulted SourceLocation as their last parameter.
struct LocatedText {
    template <class Text>
        requires std::is_convertible_v<const Text&, std::string_view>
    LocatedText(const Text& text, SourceLocation place = SourceLocation::here()) : text(text), place(place) {}
    std::string_view text;
    SourceLocation place;
};
