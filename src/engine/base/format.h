#pragma once
#include <string>
#include <string_view>
#include <type_traits>

// format("{} of {:.1f}", name, amount) returns the formatted string. It wraps the {fmt} library, which only format.cpp
// includes. The system's locale does not affect how numbers are formatted.

struct FormatArg {
    enum class Kind : unsigned char { Bool, Char, Int, Unsigned, Real, Text, Pointer } kind;
    union {
        bool boolean;
        char character;
        long long integer;
        unsigned long long natural;
        double real;
        const void* pointer;
        struct {
            const char* data;
            size_t size;
        } text;
    };

    FormatArg(bool v) : kind(Kind::Bool), boolean(v) {}
    FormatArg(char v) : kind(Kind::Char), character(v) {}
    FormatArg(const char* v) : FormatArg(v ? std::string_view(v) : std::string_view("(null)")) {}
    FormatArg(char* v) : FormatArg(static_cast<const char*>(v)) {}
    FormatArg(const std::string& v) : FormatArg(std::string_view(v)) {}
    FormatArg(std::string_view v) : kind(Kind::Text), text{v.data(), v.size()} {}
    template <class T>
        requires std::is_arithmetic_v<T> || std::is_enum_v<T>
    FormatArg(T v) {
        if constexpr (std::is_floating_point_v<T>) {
            kind = Kind::Real;
            real = v;
        } else if constexpr (std::is_enum_v<T> || std::is_signed_v<T>) {
            kind = Kind::Int;
            integer = static_cast<long long>(v);
        } else {
            kind = Kind::Unsigned;
            natural = v;
        }
    }
    template <class T>
    FormatArg(T* v) : kind(Kind::Pointer), pointer(v) {}
};

constexpr size_t mostFormatArgs = 16;  // formatArgs has room for this many on the stack
std::string formatArgs(std::string_view text, const FormatArg* args, size_t count);

// A function object rather than a function, so that argument-dependent lookup never finds std::format instead.
inline constexpr struct {
    template <class... Args>
    std::string operator()(std::string_view text, const Args&... args) const {
        static_assert(sizeof...(Args) <= mostFormatArgs);
        if constexpr (sizeof...(Args) == 0) {
            return formatArgs(text, nullptr, 0);
        } else {
            const FormatArg list[] = {FormatArg(args)...};
            return formatArgs(text, list, sizeof...(Args));
        }
    }
} format;
