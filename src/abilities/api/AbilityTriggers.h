#pragma once
#include <memory>

#include "core/time/DateTime.h"
#include "engine/data/content.h"

struct AbilityLevelData;

// What sets an ability off, and what may hold it back.

// What an ability needs to know about the cause of its trigger.
class ITriggerContext {
public:
    virtual ~ITriggerContext() = default;
};

template <class TEvent>
struct EventTriggerContext final : ITriggerContext {
    explicit EventTriggerContext(const TEvent& message) : Event(message) {}
    TEvent Event;
};

// A message that triggers an ability, by its name: {"_eventType": "WorkersMergedEvent"}. Any that some ability's
// processor has as its cause will do; any other name is a mistake in the file.
struct EventAutomaticTriggerGenerator {
    std::string _eventType;

    // A trigger that calls back for each such message while it lives; null, and a line in the log, without a name.
    std::unique_ptr<Living> Build(const Callback<const ITriggerContext&>& onContextGenerated) const;
};
FIELD_FORM(EventAutomaticTriggerGenerator)

class IAbilityPrerequisite : public Living {
public:
    virtual bool Evaluate(const AbilityLevelData& saveData, DateTime now) const = 0;
};

class IAbilityPrerequisiteGenerator : public Living {
public:
    virtual std::unique_ptr<IAbilityPrerequisite> Build() const = 0;
};

struct PrerequisiteSet {
    std::vector<std::unique_ptr<IAbilityPrerequisite>> SimplePrerequisites;            // all holders share these
    std::vector<std::unique_ptr<IAbilityPrerequisiteGenerator>> ComplexPrerequisites;  // each gets its own
    FIELDS(SimplePrerequisites, ComplexPrerequisites)
};
