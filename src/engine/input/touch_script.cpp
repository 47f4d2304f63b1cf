#include "engine/input/touch_script.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/canvas/screen.h"
#include "engine/data/type.h"

static constexpr double tapSeconds = 0.1, dragSeconds = 0.5;
static constexpr int dragMoves = 30;

static const struct {
    const char* name;
    Key key;
} keys[] = {
    {"Escape", Key::Escape}, {"Enter", Key::Enter},         {"Tab", Key::Tab},     {"Backspace", Key::Backspace},
    {"Delete", Key::Delete}, {"Left", Key::Left},           {"Right", Key::Right}, {"Home", Key::Home},
    {"End", Key::End},       {"SelectAll", Key::SelectAll},
};

static std::string_view trim(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r"), text.size()));
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

static std::string_view takeWord(std::string_view& text) {
    const std::string_view word = text.substr(0, text.find_first_of(" \t"));
    text = trim(text.substr(word.size()));
    return word;
}

template <class T>
static bool takeNumber(std::string_view& text, T& number) {
    const std::string_view word = takeWord(text);
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size() && std::isfinite(number);
}

static bool takePoint(std::string_view& text, Vec2& point) {
    return takeNumber(text, point.x) && takeNumber(text, point.y);
}

Result<TouchScript> TouchScript::read(std::string_view name, std::string_view text) {
    TouchScript script;
    for (int number = 1; !text.empty(); ++number) {
        const std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        const std::string problem = script.readLine(trim(line));
        if (!problem.empty()) return fail("{}:{}: {}", name, number, problem);
    }
    return script;
}

// Parses one line. Returns an error message, or an empty string if the line is valid.
std::string TouchScript::readLine(std::string_view line) {
    if (line.empty() || line[0] == '#') return "";
    double time = 0;
    if (!takeNumber(line, time) || time < 0) return "expected a time in seconds";
    const std::string_view action = takeWord(line);
    Vec2 from, to;
    if (action == "press" || action == "move" || action == "tap") {
        if (!takePoint(line, from)) return format("expected two numbers after '{}'", action);
        add(time, action == "move" ? Kind::Move : Kind::Press, from);
        if (action == "tap") add(time + tapSeconds, Kind::Release);
    } else if (action == "release") {
        add(time, Kind::Release);
    } else if (action == "drag") {
        if (!takePoint(line, from) || !takePoint(line, to)) return "expected four numbers after 'drag'";
        add(time, Kind::Press, from);
        for (int i = 1; i <= dragMoves; ++i) {
            const float way = float(i) / dragMoves;
            add(time + way * dragSeconds, Kind::Move, from + (to - from) * way);
        }
        add(time + dragSeconds, Kind::Release);
    } else if (action == "key") {
        const auto key =
            std::ranges::find(keys, takeWord(line), [](auto& each) { return std::string_view(each.name); });
        if (key == std::end(keys)) return "expected Escape, Enter, Tab, Backspace, Delete, Left, Right, Home or End";
        add(time, Kind::Key, {}, key->key);
    } else if (action == "type") {
        if (line.empty()) return "expected a text after 'type'";
        add(time, Kind::Type, {}, {}, line);
        return "";
    } else {
        return format("there is no action '{}'{}", action,
                      didYouMean(action, {"press", "move", "release", "tap", "drag", "key", "type"}));
    }
    return line.empty() ? "" : format("expected nothing after this, not '{}'", line);
}

void TouchScript::add(double time, Kind kind, Vec2 point, Key key, std::string_view text) {
    const auto later = std::ranges::upper_bound(_steps, time, {}, &Step::time);
    _steps.insert(later, {time, kind, point, key, std::string(text)});
}

void TouchScript::play(double time) {
    Pointer& pointer = Pointer::current();
    for (; _next < _steps.size() && _steps[_next].time <= time; ++_next) {
        const Step& step = _steps[_next];
        const Rect area = Screen::current().area();
        const Vec2 at(area.x + step.point.x * area.width / 1080, area.y + step.point.y * area.height / 1920);
        switch (step.kind) {
            case Kind::Press: pointer.press(at); break;
            case Kind::Move: pointer.move(at); break;
            case Kind::Release: pointer.release(); break;
            case Kind::Key: pointer.press(step.key); break;
            case Kind::Type: pointer.type(step.text); break;
        }
    }
}
