#include "engine/platform/options.h"

#include <charconv>
#include <ctime>

#include "engine/data/type.h"

template <std::string ProgramOptions::* text>
static const char* readText(ProgramOptions& options, std::string_view value) {
    options.*text = value;
    return value.empty() ? "something" : nullptr;
}

template <class T>
static bool takeNumber(std::string_view& text, T& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    text.remove_prefix(end - text.data());
    return error == std::errc();
}

static const char* readSeconds(ProgramOptions& options, std::string_view value) {
    const bool fits = takeNumber(value, options.after) && value.empty() && options.after >= 0 && options.after <= 1e6;
    return fits ? nullptr : "a number of seconds";
}

static const char* readSize(ProgramOptions& options, std::string_view value) {
    bool fits = takeNumber(value, options.width) && value.starts_with('x');
    if (fits) value.remove_prefix(1);
    fits = fits && takeNumber(value, options.height) && value.empty();
    fits = fits && options.width >= 90 && options.height >= 90 && options.width <= 8192 && options.height <= 8192;
    return fits ? nullptr : "a size like 540x960, from 90 to 8192 pixels";
}

static const char* readDate(ProgramOptions& options, std::string_view value) {
    const std::string text(value);
    for (const char* form : {"%Y-%m-%d", "%Y-%m-%dT%H:%M", "%Y-%m-%dT%H:%M:%S"}) {
        std::tm time{};
        const char* rest = strptime(text.c_str(), form, &time);
        if (!rest || *rest) continue;
        const int day = time.tm_mday;
        options.date = timegm(&time);  // turns 30 February into a day in March
        if (options.date > 0 && time.tm_mday == day) return nullptr;
    }
    return "a date like 2026-03-04 or 2026-03-04T18:30";
}

template <bool ProgramOptions::* flag>
static const char* readFlag(ProgramOptions& options, std::string_view) {
    options.*flag = true;
    return nullptr;
}

static const struct Option {
    const char* name;
    const char* value;  // placeholder for the value in the help text; empty if the option takes none
    const char* text;
    const char* (*read)(ProgramOptions& options, std::string_view value);  // returns what was expected; null if valid
} known[] = {
    {"--data", "DIR", "keep everything in this folder", readText<&ProgramOptions::data>},
    {"--backend", "DIR", "share the local backend in this folder with other data", readText<&ProgramOptions::backend>},
    {"--picture", "FILE", "open no window; draw one picture (PNG) and end", readText<&ProgramOptions::picture>},
    {"--after", "SECONDS", "how long the game runs until that picture; 5 if not given", readSeconds},
    {"--date", "DATE", "when that run begins, in UTC: 2026-03-04 or 2026-03-04T18:30", readDate},
    {"--touch", "FILE", "replay touches and keys from a text file", readText<&ProgramOptions::touch>},
    {"--panel", "ID", "open this panel at the start", readText<&ProgramOptions::panel>},
    {"--link", "ADDRESS", "open what this link into the game leads to", readText<&ProgramOptions::link>},
    {"--language", "NAME", "play in this language", readText<&ProgramOptions::language>},
    {"--size", "WxH", "pixels of the window or the picture", readSize},
    {"--simulate", "", "open no window; play a fresh save at full speed and print each level's time",
     readFlag<&ProgramOptions::simulate>},
    {"--visits", "", "simulate somebody who drops in a few times a day", readFlag<&ProgramOptions::visits>},
    {"--verbose", "", "print the whole log, not only warnings and errors", readFlag<&ProgramOptions::verbose>},
    {"--help", "", "show this list", readFlag<&ProgramOptions::help>},
};

static const Option* find(std::string_view name) {
    for (const Option& option : known) {
        if (option.name == name) return &option;
    }
    return nullptr;
}

Result<ProgramOptions> readOptions(int count, char** arguments) {
    ProgramOptions options;
    bool hasAfter = false;
    for (int i = 1; i < count; ++i) {
        const Option* option = find(arguments[i]);
        if (!option) {
            std::vector<std::string> names;
            for (const Option& each : known) names.push_back(each.name);
            const std::string hint = didYouMean(arguments[i], names);
            return fail("There is no option '{}'{}", arguments[i], hint.empty() ? "; --help lists them" : hint);
        }
        const bool takesValue = *option->value;
        if (takesValue && (i + 1 == count || find(arguments[i + 1])))
            return fail("{} needs a value: {} {}", option->name, option->name, option->value);
        const char* value = takesValue ? arguments[++i] : "";
        if (const char* expected = option->read(options, value)) {
            return fail("{} expects {}, not '{}'", option->name, expected, value);
        }
        hasAfter |= option->read == readSeconds;
    }
    if (hasAfter && options.picture.empty()) return fail("--after belongs to --picture FILE");
    if (options.date && options.picture.empty() && !options.simulate)
        return fail("--date belongs to --picture FILE or --simulate");
    if (options.visits && !options.simulate) return fail("--visits belongs to --simulate");
    if (options.simulate && !options.date) readDate(options, "2026-03-04T08:00");  // a fixed date, for comparable runs
    if (options.simulate && !(options.data + options.backend + options.picture).empty())
        return fail("--simulate keeps and draws nothing; it takes no --data, --backend or --picture");
    return options;
}

std::string optionsHelp() {
    std::string text;
    for (const Option& option : known)
        text += format("  {:<20}{}\n", format("{} {}", option.name, option.value), option.text);
    return text;
}
