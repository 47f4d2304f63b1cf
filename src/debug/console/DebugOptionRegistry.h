#pragma once
#include <memory>

#include "debug/console/DebugOption.h"
#include "engine/base/living_object.h"

class BaseDebugOptions;

// The options of all debug pages that exist. Options are accessed by name, because a page can be destroyed at any time.
// Using an option that no longer exists does nothing, and exceptions from options are caught.
class DebugOptionRegistry : public LivingObject {
public:
    struct Address {
        std::string Category, Name;
    };

    void Add(BaseDebugOptions& page);
    void OptionsChanged() { ++_version; }
    int Version() const { return _version; }  // increases when options are added or removed

    std::vector<std::string> Categories() const;  // in alphabetical order
    std::vector<std::shared_ptr<const DebugOption>> OptionsIn(std::string_view category) const;
    std::shared_ptr<const DebugOption> Find(const Address& address) const;

    // Returns the option's value, or an error message if reading it throws.
    std::string Read(const Address& address) const;
    void Press(const Address& address);
    void Write(const Address& address, const std::string& text);
    void Step(const Address& address, int direction);

private:
    template <class Visit>
    void EachOption(Visit visit) const;
    template <class Use>
    void With(const Address& address, Use use);

    mutable std::vector<Ref<BaseDebugOptions>> _pages;  // destroyed pages are removed at the next access
    int _version = 0;
};
