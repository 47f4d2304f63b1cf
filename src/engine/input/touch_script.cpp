#include "engine/input/touch_script.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/type.h"

using Kind = TouchStep::Kind;

static constexpr double tapSeconds = 0.1, dragSeconds = 0.5;
static constexpr int dragMoves = 30;

static std::string_view takeWord(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r"), text.size()));
    const std::string_view word = text.substr(0, text.find_first_of(" \t\r"));
    text.remove_prefix(word.size());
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

// Appends the steps of one line; gives what it expected, or nothing.
static std::string readLine(std::string_view line, std::vector<TouchStep>& steps) {
    double time = 0;
    if (!takeNumber(line, time) || time < 0) return "expected a time in seconds";
    const std::string_view action = takeWord(line);
    Vec2 from, to;
    if (action == "key" || action == "type") {
        const size_t start = line.find_first_not_of(" \t"), end = line.find_last_not_of(" \t\r");
        if (start == line.npos) return format("expected a text after '{}'", action);
        steps.push_back(
            {time, action == "key" ? Kind::Key : Kind::Type, {}, std::string(line.substr(start, end + 1 - start))});
        return "";
    }
    if (action == "release") {
        steps.push_back({time, Kind::Release, {}, ""});
    } else if (action == "press" || action == "move" || action == "tap") {
        if (!takePoint(line, from)) return format("expected two numbers after '{}'", action);
        steps.push_back({time, action == "move" ? Kind::Move : Kind::Press, from, ""});
        if (action == "tap") steps.push_back({time + tapSeconds, Kind::Release, from, ""});
    } else if (action == "drag") {
        if (!takePoint(line, from) || !takePoint(line, to)) return "expected four numbers after 'drag'";
        steps.push_back({time, Kind::Press, from, ""});
        for (int i = 1; i <= dragMoves; ++i) {
            const float way = float(i) / dragMoves;
            steps.push_back({time + way * dragSeconds, Kind::Move, from + (to - from) * way, ""});
        }
        steps.push_back({time + dragSeconds, Kind::Release, to, ""});
    } else {
        return format("there is no action '{}'{}", action,
                      didYouMean(action, {"press", "move", "release", "tap", "drag", "key", "type"}));
    }
    return takeWord(line).empty() ? "" : "expected nothing more on this line";
}

Result<std::vector<TouchStep>> readTouchScript(std::string_view name, std::string_view text) {
    std::vector<TouchStep> steps;
    for (int number = 1; !text.empty(); ++number) {
        std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        const size_t start = line.find_first_not_of(" \t\r");
        if (start == line.npos || line[start] == '#') continue;
        const std::string problem = readLine(line, steps);
        if (!problem.empty()) return fail("{}:{}: {}", name, number, problem);
    }
    for (auto step = steps.begin(); step != steps.end(); ++step) {
        const auto earlier = [](auto& a, auto& b) { return a.time < b.time; };
        std::rotate(std::upper_bound(steps.begin(), step, *step, earlier), step, step + 1);
    }
    return steps;
}
