#pragma once
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/fields.h"

// An option in the debug console. Its value is passed as text, so that the console need not know its type.
struct DebugOption {
    enum class Kinds { Button, Switch, Field, Stepper, Value };
    Kinds Kind = Kinds::Value;
    std::string Category, Name;
    int Part = 0;  // sort order of the page among those that share its category

    // Returns the value; not set for buttons. The console calls this often, so it should not log.
    std::function<std::string()> Read;
    std::function<void(const DebugOption& self, const std::string& text)> Write;  // sets the value of a switch or field
    std::function<void(int direction)> Step;
    std::function<void()> Press;

    double Least = -std::numeric_limits<double>::max(), Most = std::numeric_limits<double>::max();
    bool IsDrastic = false;

    DebugOption& range(double least, double most = std::numeric_limits<double>::max()) {
        Least = least;
        Most = most;
        return *this;
    }
    // Marks an option that should not be pressed by accident. Its row is red.
    DebugOption& drastic() {
        IsDrastic = true;
        return *this;
    }

    // Parses a number, and clamps it to both the option's range and the given one. Returns nullopt if the text is not a
    // finite number.
    std::optional<double> NumberFrom(std::string_view text, double least, double most) const;
};

// Formats a value for testers: enumerations by name, booleans as "True" or "False", an empty optional as "None".
template <class T>
std::string DebugText(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "True" : "False";
    } else if constexpr (std::is_enum_v<T>) {
        return enumName(value);
    } else if constexpr (std::is_same_v<T, float>) {
        return format("{}", Json(value).asReal());
    } else if constexpr (requires { value.ToString(); }) {
        return value.ToString();
    } else if constexpr (requires { value.has_value(); }) {
        return value ? DebugText(*value) : "None";
    } else {
        return format("{}", value);
    }
}
