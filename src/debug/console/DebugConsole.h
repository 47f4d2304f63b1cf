#pragma once
#include <memory>

#include "debug/console/DebugOption.h"
#include "engine/base/living.h"

class BaseDebugOptions;

// The options of all pages that live. Whoever uses one names it, since its page may end at any time; an option that is
// gone does nothing, and what one throws is logged.
class DebugConsole : public Living {
public:
    struct Address {
        std::string Category, Name;
    };

    void Add(BaseDebugOptions& page);
    void OptionsChanged() { ++_version; }
    int Version() const { return _version; }  // grows when options come or go

    std::vector<std::string> Categories() const;  // in the order of the alphabet
    std::vector<std::shared_ptr<const DebugOption>> OptionsIn(std::string_view category) const;
    std::shared_ptr<const DebugOption> Find(const Address& address) const;

    std::string Read(const Address& address) const;  // what it throws is its text
    void Press(const Address& address);
    void Write(const Address& address, const std::string& text);
    void Step(const Address& address, int direction);

private:
    template <class Visit>
    void EachOption(Visit visit) const;
    template <class Use>
    void With(const Address& address, Use use);

    mutable std::vector<Ref<BaseDebugOptions>> _pages;  // those that have ended drop out when they are met
    int _version = 0;
};
