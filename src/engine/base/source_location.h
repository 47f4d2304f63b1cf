#pragma once
#include <string>
#include <string_view>
#include <type_traits>

// A place in the source code. As a default argument, SourceLocation::here() is the place of the call.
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

// A text, and the place in the code that passed it. It is for functions such as logInfo, which end in a list of
// arguments and so cannot take a SourceLocation as their last parameter.
struct LocatedText {
    template <class Text>
        requires std::is_convertible_v<const Text&, std::string_view>
    LocatedText(const Text& text, SourceLocation place = SourceLocation::here()) : text(text), place(place) {}
    std::string_view text;
    SourceLocation place;
};
