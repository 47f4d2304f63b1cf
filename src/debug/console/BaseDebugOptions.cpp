#include "debug/console/BaseDebugOptions.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>

#include "debug/console/DebugOptionRegistry.h"

std::optional<double> DebugOption::NumberFrom(std::string_view text, double least, double most) const {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    double number = 0;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (problem != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
    return std::clamp(number, std::max(least, Least), std::min(most, Most));
}

BaseDebugOptions::BaseDebugOptions() : _registry(&*Inject<DebugOptionRegistry>()) { _registry->Add(*this); }

BaseDebugOptions::~BaseDebugOptions() {
    if (_registry) _registry->OptionsChanged();
}

DebugOption& BaseDebugOptions::Add(DebugOption::Kinds kind, std::string name) {
    _registry->OptionsChanged();
    auto option = std::make_shared<DebugOption>(
        DebugOption{.Kind = kind, .Category = _category, .Name = std::move(name), .Part = _part});
    for (auto& each : _options) {
        if (each->Name == option->Name && each->Category == _category) return *(each = std::move(option));
    }
    return *_options.emplace_back(std::move(option));
}

void BaseDebugOptions::forget(std::string_view name) {
    std::erase_if(_options, [&](const auto& each) { return each->Name == name; });
    _registry->OptionsChanged();
}

long long BaseDebugOptions::NeighbourOf(const Type& enumeration, long long value, int direction) {
    const std::vector<EnumName>& all = enumeration.values;
    if (all.empty()) return value + direction;
    const auto count = std::ssize(all), place = std::ranges::find(all, value, &EnumName::value) - all.begin();
    return all[size_t(place == count ? 0 : (place + direction + count) % count)].value;
}

bool BaseDebugOptions::StaysInCalendar(DateTime from, double seconds) {
    const auto secondsTo = [from](int year) { return TicksToSeconds(DateTime::Of(year, 1, 1).Ticks() - from.Ticks()); };
    return seconds >= secondsTo(1000) && seconds < secondsTo(9000);
}

namespace {
struct ListedPage {
    DebugPageScope PageScope;
    void (*Add)(Scope& scope);
};
// Sorted by name, so that the order of the pages does not depend on the order of static initialisation.
std::map<std::string_view, ListedPage>& ListedPages() {
    static std::map<std::string_view, ListedPage> pages;
    return pages;
}
}  // namespace

DebugPageRegistration::DebugPageRegistration(const char* name, DebugPageScope pageScope, void (*add)(Scope&)) {
    ListedPages()[name] = {pageScope, add};
}

void DebugPageRegistration::AddAll(DebugPageScope pageScope, Scope& scope) {
    for (const auto& [name, page] : ListedPages()) {
        if (page.PageScope == pageScope) page.Add(scope);
    }
}
