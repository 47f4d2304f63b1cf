#include "core/save/data/AbilityLevelData.h"

#include <algorithm>
#include <typeinfo>

#include "core/save/SaveWalk.h"
#include "engine/base/log.h"

namespace {
struct RecordClass {
    std::string name;  // the class name in saves
    const std::type_info& type;
    const Type& (*fields)();
    AbilityLevelData* (*make)();
};
}  // namespace

template <class T>
static RecordClass in(const std::string& module) {
    return {module + "." + typeName<T>() + ", " + module, typeid(T), typeOf<T>,
            []() -> AbilityLevelData* { return new T; }};
}

static const RecordClass classes[] = {
    in<AbilityLevelData>("Tollmark.SaveData.Interface"),
    in<SurpriseLevelData>("Tollmark.Ability.Surprise"),
    in<ShardSmashLevelData>("Tollmark.Ability.ShardSmash"),
    in<HauntLevelData>("Tollmark.Ability.Haunt"),
    in<SplashLevelData>("Tollmark.Ability.Splash"),
    in<DragonsBreathLevelData>("Tollmark.Ability.DragonsBreath"),
};

static const RecordClass* classOf(const AbilityLevelData* record) {
    if (!record) return nullptr;
    const auto found = std::ranges::find_if(classes, [&](const auto& each) { return each.type == typeid(*record); });
    return found == std::end(classes) ? nullptr : &*found;
}

TypedPointer FieldsOf(AbilityLevelData& record) {
    const RecordClass* own = classOf(&record);
    return own ? TypedPointer{&own->fields(), dynamic_cast<void*>(&record)} : TypedPointer();
}

void JsonConverter<Saved<AbilityLevelData>>::write(const Saved<AbilityLevelData>& record, Json& json) {
    json = nullptr;
    const RecordClass* own = classOf(record.get());
    if (!own) return;
    json = writeFields(own->fields(), dynamic_cast<const void*>(record.get()), false);
    json.members().insert(json.members().begin(), {"$Type", own->name});
}

bool JsonConverter<Saved<AbilityLevelData>>::read(Saved<AbilityLevelData>& record, const Json& json,
                                                  FieldReader& reader) {
    record.reset();
    if (json.isNull()) return true;
    for (const RecordClass& each : classes) {
        if (json["$Type"].asText() != each.name) continue;
        record = Saved<AbilityLevelData>(each.make());
        if (reader.readFields(each.fields(), dynamic_cast<void*>(record.get()), json)) return true;
        record.reset();
        return false;
    }
    // The record may come from another version of the game, so the save does not count as damaged.
    logWarning("There is no ability record of the type '{}'", json["$Type"].asText());
    return true;
}

bool AbilityMapDataContainer::HasForcedTrigger(int64_t instanceId) const {
    return std::ranges::find(_forcedAbilityTriggers, instanceId) != _forcedAbilityTriggers.end();
}

void AbilityMapDataContainer::SetForcedTrigger(int64_t instanceId, bool state) {
    if (!state)
        std::erase(_forcedAbilityTriggers, instanceId);
    else if (!HasForcedTrigger(instanceId))
        _forcedAbilityTriggers.push_back(instanceId);
}
