#include <algorithm>
#include <cmath>

#include "abilities/framework/TriggerMessageType.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/log.h"

std::vector<TriggerMessageType>& TriggerMessageType::Known() {
    static std::vector<TriggerMessageType> known;
    return known;
}

static const TriggerMessageType* FindTriggerMessageType(std::string_view name) {
    const auto& known = TriggerMessageType::Known();
    const auto found = std::ranges::find(known, name, &TriggerMessageType::Name);
    return found == known.end() ? nullptr : &*found;
}

namespace {
// Prevents an ability from triggering during its cooldown, which starts when the ability takes effect.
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

std::unique_ptr<LivingObject> EventAutomaticTriggerGenerator::Build(
    const TriggerMessageType::OnContext& onContextGenerated) const {
    if (const TriggerMessageType* message = FindTriggerMessageType(_eventType))
        return message->MakeTrigger(onContextGenerated);
    logWarning("[EventAutomaticTriggerGenerator] There is no event type assigned, can't generate a trigger object!");
    return nullptr;
}

void JsonConverter<EventAutomaticTriggerGenerator>::write(const EventAutomaticTriggerGenerator& generator, Json& json) {
    json = Json::object();
    json.set("_eventType", generator._eventType);
}

bool JsonConverter<EventAutomaticTriggerGenerator>::read(EventAutomaticTriggerGenerator& generator, const Json& json,
                                                         FieldReader& reader) {
    const std::string& name = json["_eventType"].asText();
    const bool isKnown = FindTriggerMessageType(name);
    generator._eventType = isKnown ? name : "";
    if (!isKnown) {
        std::vector<std::string> names;
        for (const TriggerMessageType& message : TriggerMessageType::Known()) names.emplace_back(message.Name);
        reader.error(
            json, format("no ability's processor has the message '{}' as its cause{}", name, didYouMean(name, names)));
    }
    return isKnown;
}
