#pragma once
#include <memory>

#include "core/time/DateTime.h"
#include "engine/data/content.h"

struct AbilityLevelData;

// Base class for data about what triggered an ability.
class ITriggerContext {
public:
    virtual ~ITriggerContext() = default;
};

template <class TEvent>
struct EventTriggerContext final : ITriggerContext {
    explicit EventTriggerContext(const TEvent& message) : Event(message) {}
    TEvent Event;
};

// Tries to trigger an ability whenever the named message is published. In JSON: {"_eventType": "WorkersMergedEvent"}.
// The message must be the TCause of some TypedAbilityProcessor. Any other name is reported as an error in the file.
struct EventAutomaticTriggerGenerator {
    std::string _eventType;

    // Returns an object that calls `onContextGenerated` for each message of this type until it is destroyed. If
    // `_eventType` is empty, logs a warning and returns null.
    std::unique_ptr<LivingObject> Build(const Callback<const ITriggerContext&>& onContextGenerated) const;
};
JSON_CONVERTER(EventAutomaticTriggerGenerator)

// A condition that must be met for an ability to trigger.
class IAbilityPrerequisite : public LivingObject {
public:
    virtual bool Evaluate(const AbilityLevelData& saveData, DateTime now) const = 0;
};

class IAbilityPrerequisiteGenerator : public LivingObject {
public:
    virtual std::unique_ptr<IAbilityPrerequisite> Build() const = 0;
};

struct PrerequisiteSet {
    std::vector<std::unique_ptr<IAbilityPrerequisite>> SimplePrerequisites;            // shared by all Wumbles
    std::vector<std::unique_ptr<IAbilityPrerequisiteGenerator>> ComplexPrerequisites;  // one instance per Wumble
    FIELDS(SimplePrerequisites, ComplexPrerequisites)
};
