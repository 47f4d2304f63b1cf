#include "debug/console/DebugOptionRegistry.h"

#include <set>

#include "core/util/SortStably.h"
#include "debug/console/BaseDebugOptions.h"
#include "engine/base/attempt.h"

void DebugOptionRegistry::Add(BaseDebugOptions& page) { _pages.push_back(&page); }

template <class Visit>
void DebugOptionRegistry::EachOption(Visit visit) const {
    std::erase_if(_pages, [](const Ref<BaseDebugOptions>& page) { return !page; });
    for (const Ref<BaseDebugOptions>& page : _pages) {
        for (const auto& option : page->Options()) visit(option);
    }
}

std::vector<std::string> DebugOptionRegistry::Categories() const {
    std::set<std::string> names;
    EachOption([&](const auto& option) { names.insert(option->Category); });
    return {names.begin(), names.end()};
}

std::vector<std::shared_ptr<const DebugOption>> DebugOptionRegistry::OptionsIn(std::string_view category) const {
    std::vector<std::shared_ptr<const DebugOption>> options;
    EachOption([&](const auto& option) {
        if (option->Category == category) options.push_back(option);
    });
    SortStably(options, [](const auto& option) { return option->Part; });
    return options;
}

std::shared_ptr<const DebugOption> DebugOptionRegistry::Find(const Address& address) const {
    std::shared_ptr<const DebugOption> found;
    EachOption([&](const auto& option) {
        if (option->Name == address.Name && option->Category == address.Category) found = option;
    });
    return found;
}

std::string DebugOptionRegistry::Read(const Address& address) const {
    const auto option = Find(address);
    try {
        return option && option->Read ? option->Read() : "";
    } catch (const std::exception& error) {
        return format("Error: {}", error.what());
    }
}

template <class Use>
void DebugOptionRegistry::With(const Address& address, Use use) {
    if (const auto option = Find(address)) attempt([&] { use(*option); }, option->Name);
}

void DebugOptionRegistry::Press(const Address& address) {
    With(address, [](const DebugOption& option) { option.Press(); });
}

void DebugOptionRegistry::Write(const Address& address, const std::string& text) {
    With(address, [&](const DebugOption& option) { option.Write(option, text); });
}

void DebugOptionRegistry::Step(const Address& address, int direction) {
    With(address, [&](const DebugOption& option) { option.Step(direction); });
}
