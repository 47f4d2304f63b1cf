#include "engine/format.h"

#include <fmt/args.h>
#include <fmt/format.h>

std::string formatArgs(std::string_view text, const FormatArg* args, size_t count) {
    fmt::dynamic_format_arg_store<fmt::format_context> store;
    for (const FormatArg* arg = args; arg != args + count; ++arg) {
        switch (arg->kind) {
            case FormatArg::Kind::Bool: store.push_back(arg->boolean); break;
            case FormatArg::Kind::Char: store.push_back(arg->character); break;
            case FormatArg::Kind::Int: store.push_back(arg->integer); break;
            case FormatArg::Kind::Unsigned: store.push_back(arg->natural); break;
            case FormatArg::Kind::Real: store.push_back(arg->real); break;
            case FormatArg::Kind::Text: store.push_back(std::string_view(arg->text.data, arg->text.size)); break;
            case FormatArg::Kind::Pointer: store.push_back(arg->pointer); break;
        }
    }
    try {
        return fmt::vformat(text, store);
    } catch (const fmt::format_error&) {
        return std::string(text);  // a wrong placeholder must not take the message with it
    }
}
