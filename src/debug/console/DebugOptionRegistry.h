#pragma once
#include <memory>

#include "debug/console/DebugOption.h"
#include "engine/base/living_object.h"

class BaseDebugOptions;

// Holds the options of all pages that exist. Options are used by name, since a page may end at any time. Using an
// option that is gone does nothing, and what an option throws does not reach the caller.
class DebugOptionRegistry : public LivingObject {
public:
    struct Address {
        std::string Category, Name;
    };

    void Add(BaseDebugOptions& page);
    void OptionsChanged() { ++_version; }
    int Version() const { return _version; }  // grows when options come or go

    std::vector<std::string> Categories() const;  // in alphabetical order
    std::vector<std::shared_ptr<const DebugOption>> OptionsIn(std::string_view category) const;
    std::shared_ptr<const DebugOption> Find(const Address& address) const;

    // Returns the option's value, or the text of the exception that it throws.
    std::string Read(const Address& address) const;
    void Press(const Address& address);
    void Write(const Address& address, const std::string& text);
    void Step(const Address& address, int direction);

private:
    template <class Visit>
    void EachOption(Visit visit) const;
    template <class Use>
    void With(const Address& address, Use use);

    mutable std::vector<Ref<BaseDebugOptions>> _pages;  // pages that have ended drop out at the next use
    int _version = 0;
};
