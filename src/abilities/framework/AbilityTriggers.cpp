#include "abilities/api/AbilityTriggers.h"

#include <cmath>

#include "abilities/api/AbilityMessages.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/log.h"
#include "level/api/BoxMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/WorkerMessages.h"

namespace {
using OnContext = Callback<const ITriggerContext&>;

template <class TEvent>
class EventAutomaticTrigger : public Living {
public:
    explicit EventAutomaticTrigger(const OnContext& onContextGenerated) : _onContextGenerated(onContextGenerated) {
        on([this](const TEvent& message) { _onContextGenerated(EventTriggerContext<TEvent>(message)); });
    }

private:
    OnContext _onContextGenerated;
};

struct TriggerMessage {
    std::string_view Name;
    std::unique_ptr<Living> (*MakeTrigger)(const OnContext&);
};

template <class... Events>
std::vector<TriggerMessage> TableOf() {
    return {{typeName<Events>(), [](const OnContext& onContext) -> std::unique_ptr<Living> {
                 return std::make_unique<EventAutomaticTrigger<Events>>(onContext);
             }}...};
}

const TriggerMessage* FindTriggerMessage(std::string_view name) {
    static const auto table =
        TableOf<IncomeGeneratorUpgradedEvent, IncomeGeneratorActivatedEvent, WorkersMergedEvent, TriggerSplashEvent,
                TriggerShardSmashEvent, BoxOpenedEvent, BonusBoxOpenedEvent, BoxSpawnedEvent>();
    for (const TriggerMessage& message : table) {
        if (message.Name == name) return &message;
    }
    return nullptr;
}

// Holds an ability back for some seconds after it last took effect.
class AbilityCooldownCondition : public IAbilityPrerequisite {
public:
    bool Evaluate(const AbilityLevelData& saveData, DateTime now) const override {
        const TimeSpan elapsed = now - DateTime(saveData.LastActivatedTime);
        return elapsed.TotalSeconds() >= std::round(_cooldown * 1000.0) / 1000;
    }

protected:
    float _cooldown = 0;
};
}  // namespace

CONTENT(AbilityCooldownCondition, _cooldown)

std::unique_ptr<Living> EventAutomaticTriggerGenerator::Build(const OnContext& onContextGenerated) const {
    if (const TriggerMessage* message = FindTriggerMessage(_eventType)) return message->MakeTrigger(onContextGenerated);
    logWarning("[EventAutomaticTriggerGenerator] There is no event type assigned, can't generate a trigger object!");
    return nullptr;
}

void FieldForm<EventAutomaticTriggerGenerator>::write(const EventAutomaticTriggerGenerator& generator, Json& json) {
    json = Json::object();
    json.set("_eventType", generator._eventType);
}

bool FieldForm<EventAutomaticTriggerGenerator>::read(EventAutomaticTriggerGenerator& generator, const Json& json,
                                                     FieldReader& reader) {
    const std::string& name = json["_eventType"].asText();
    const bool isKnown = FindTriggerMessage(name);
    generator._eventType = isKnown ? name : "";
    if (!isKnown) reader.error(json, format("'{}' is no message that can trigger an ability", name));
    return isKnown;
}
