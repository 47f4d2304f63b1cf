#pragma once
#include "debug/console/DebugOption.h"
#include "engine/base/log.h"

// Builds a block of text for the log:
//
//     PrintoutBuilder().line("Card {}", id).rule().row("Level", level).print();
class PrintoutBuilder {
public:
    template <class... Args>
    PrintoutBuilder& line(std::string_view text, const Args&... args) {
        _text += format(text, DebugText(args)...) + '\n';
        return *this;
    }
    template <class T>
    PrintoutBuilder& row(std::string_view label, const T& value) {
        return line("{}: {}", label, value);
    }
    PrintoutBuilder& rule(size_t width = 40) { return line("{}", std::string(width, '-')); }

    const std::string& text() const { return _text; }
    void print() const { logLine(LogLevel::Info, _text); }

private:
    std::string _text;
};
