#include "core/save/SaveRanges.h"

#include <algorithm>
#include <cfloat>

#include "core/save/SaveWalk.h"
#include "engine/base/log.h"

namespace {
struct NumberRange {
    double least, most;
};
constexpr NumberRange AnyNumber{-DBL_MAX, DBL_MAX}, NotNegative{0, DBL_MAX};

// The default limits of int32_t and int64_t values in a save. The sum or difference of two such values does not
// overflow, and every date in ticks is smaller than LargestLong.
constexpr double LargestInt = 1e9, LargestLong = 4e18;

// Fields with their own range, which also applies to the numbers of a list, map or record in the field. "Record.Field"
// matches the field of one record, "Field" that of any record.
constexpr struct {
    std::string_view field;
    NumberRange range;
} OwnRanges[] = {
    {"Currencies", NotNegative},
    {"x", {-1000, 1000}},
    {"z", {-1000, 1000}},
    {"IncomeGeneratorData.LevelIndex", {-1, 3000}},  // upgrade prices overflow a double before level 3000
    {"LevelIndex", {0, 999}},
    {"SpawnerLevelIndex", {0, 100'000}},
    {"TotalWorkersSpawned", {0, 1'000'000}},
    {"HealthLeft", NotNegative},
    {"HealthAtAttackStart", NotNegative},
    {"SpawnedLevelCurrencyData.Amount", NotNegative},
    {"SpawnedLevelCurrencyData.Id", {0, LargestInt}},  // -1 means no id, and such a pickup cannot be shown
    {"SpawnedLevelChestData.Id", {0, LargestInt}},
    {"SpawnedLevelTreatBoxData.Id", {0, LargestInt}},
    {"DragonsBreathTargetArea.AreaSize", {0, 20}},  // cells
    {"ShardSmashInstanceData.Count", {0, 100}},     // each shard is thrown separately, so there must not be too many
    {"CardLevel", {0, 100'000}},
    {"CardAmount", {0, LargestInt}},
    {"JubbleBonesCollected", {0, LargestInt}},
    {"PlayerRacePoints", {0, LargestInt}},
    {"GatesActivated", {0, 100}},
    {"RequiredGatesToActivated", {0, 100}},
    // These are bit masks, seeds and ids, so any number is valid.
    {"RandomLevelSeed", AnyNumber},
    {"PurchasedAdFreeSubMask", AnyNumber},
    {"_completedFTUEs", AnyNumber},
    {"_forcedAbilityTriggers", AnyNumber},
};

const NumberRange* OwnRangeOf(const SaveFieldPath& field) {
    for (const auto& [name, range] : OwnRanges) {
        if (field.IsCalled(name)) return &range;
    }
    return nullptr;
}

template <class Number>
void Limit(const SaveFieldPath& field, TypedPointer value, NumberRange usual) {
    const NumberRange* own = field.holder ? OwnRangeOf(*field.holder) : nullptr;
    if (!own) own = OwnRangeOf(field);
    const auto [least, most] = own ? *own : usual;
    Number& number = *static_cast<Number*>(value.value);
    const double limited = std::clamp(double(number), least, most);
    if (limited == double(number)) return;
    logInfo("The save's {} was {}, and is now {}", field.field.name, number, limited);
    number = Number(limited);
}
}  // namespace

void BringIntoRange(SaveData& save) {
    ForEachValue(save, [](const SaveFieldPath& field, TypedPointer value) {
        const Type& type = *value.type;
        if (type.kind == Type::Kind::Signed && type.size == sizeof(int32_t))
            Limit<int32_t>(field, value, {-LargestInt, LargestInt});
        if (type.kind == Type::Kind::Signed && type.size == sizeof(int64_t))
            Limit<int64_t>(field, value, {-LargestLong, LargestLong});
        if (type.kind == Type::Kind::Real && type.size == sizeof(double)) Limit<double>(field, value, AnyNumber);
    });
}
