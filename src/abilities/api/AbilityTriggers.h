#pragma once
#include <memory>

#include "core/time/DateTime.h"
#include "engine/data/content.h"

struct AbilityLevelData;

// Triggers set an ability off, and prerequisites may hold it back.

// Holds what an ability needs to know about the cause of its trigger.
class ITriggerContext {
public:
    virtual ~ITriggerContext() = default;
};

template <class TEvent>
struct EventTriggerContext final : ITriggerContext {
    explicit EventTriggerContext(const TEvent& message) : Event(message) {}
    TEvent Event;
};

// Names the message that triggers an ability: {"_eventType": "WorkersMergedEvent"}. Only messages that some ability's
// processor has as its cause can be named; any other name is a mistake in the file.
struct EventAutomaticTriggerGenerator {
    std::string _eventType;

    // Returns a trigger that calls back for each message of this type while it lives. If `_eventType` is empty, logs a
    // warning and returns null.
    std::unique_ptr<LivingObject> Build(const Callback<const ITriggerContext&>& onContextGenerated) const;
};
JSON_CONVERTER(EventAutomaticTriggerGenerator)

class IAbilityPrerequisite : public LivingObject {
public:
    virtual bool Evaluate(const AbilityLevelData& saveData, DateTime now) const = 0;
};

class IAbilityPrerequisiteGenerator : public LivingObject {
public:
    virtual std::unique_ptr<IAbilityPrerequisite> Build() const = 0;
};

struct PrerequisiteSet {
    std::vector<std::unique_ptr<IAbilityPrerequisite>> SimplePrerequisites;            // all Wumbles share these
    std::vector<std::unique_ptr<IAbilityPrerequisiteGenerator>> ComplexPrerequisites;  // each Wumble gets its own
    FIELDS(SimplePrerequisites, ComplexPrerequisites)
};
