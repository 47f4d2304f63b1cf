#include "engine/base/format.h"

#include <fmt/format.h>

#include "engine/base/log.h"

using LibraryArg = fmt::format_args::format_arg;

template <class T>
static LibraryArg held(T value) {
    return fmt::format_args(fmt::make_format_args(value)).get(0);  // stores the value, not a reference
}

static LibraryArg converted(const FormatArg& arg) {
    switch (arg.kind) {
        case FormatArg::Kind::Bool: return held(arg.boolean);
        case FormatArg::Kind::Char: return held(arg.character);
        case FormatArg::Kind::Int: return held(arg.integer);
        case FormatArg::Kind::Unsigned: return held(arg.natural);
        case FormatArg::Kind::Real: return held(arg.real);
        case FormatArg::Kind::Text: return held(std::string_view(arg.text.data, arg.text.size));
        case FormatArg::Kind::Pointer: return held(arg.pointer);
    }
    return {};
}

std::string formatArgs(std::string_view text, const FormatArg* args, size_t count) {
    LibraryArg list[mostFormatArgs];
    for (size_t i = 0; i < count; ++i) list[i] = converted(args[i]);
    try {
        return fmt::vformat(text, fmt::format_args(list, int(count)));
    } catch (const fmt::format_error& error) {
        logError("A placeholder is wrong ({}) in: {}", error.what(), text);
        return std::string(text);  // fall back to the unformatted text
    }
}
