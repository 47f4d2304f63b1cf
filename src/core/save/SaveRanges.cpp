#include "core/save/SaveRanges.h"

#include <algorithm>
#include <cfloat>

#include "core/save/data/SaveData.h"
#include "engine/base/log.h"

namespace {
struct NumberRange {
    double least, most;
};
constexpr NumberRange AnyNumber{-DBL_MAX, DBL_MAX}, NotNegative{0, DBL_MAX};

// Two numbers of these ranges can be added or taken from each other. The second holds every date in ticks.
constexpr double LargestInt = 1e9, LargestLong = 4e18;

// Fields with a range of their own, which also goes for all that is in them: "Record.Field", or "Field" in any record.
constexpr struct {
    std::string_view field;
    NumberRange range;
} OwnRanges[] = {
    {"Currencies", NotNegative},
    {"x", {-1000, 1000}},
    {"z", {-1000, 1000}},
    {"IncomeGeneratorData.LevelIndex", {-1, 3000}},  // the price of the next level is then beyond any number
    {"LevelIndex", {0, 999}},
    {"SpawnerLevelIndex", {0, 100'000}},
    {"TotalWorkersSpawned", {0, 1'000'000}},
    {"HealthLeft", NotNegative},
    {"HealthAtAttackStart", NotNegative},
    {"SpawnedLevelCurrencyData.Amount", NotNegative},
    {"SpawnedLevelCurrencyData.Id", {0, LargestInt}},  // a pickup without an id cannot be shown
    {"SpawnedLevelChestData.Id", {0, LargestInt}},
    {"SpawnedLevelTreatBoxData.Id", {0, LargestInt}},
    {"CardLevel", {0, 100'000}},
    {"CardAmount", {0, LargestInt}},
    {"JubbleBonesCollected", {0, LargestInt}},
    {"PlayerRacePoints", {0, LargestInt}},
    {"GatesActivated", {0, 100}},
    {"RequiredGatesToActivated", {0, 100}},
    // Bits and names, not amounts.
    {"RandomLevelSeed", AnyNumber},
    {"PurchasedAdFreeSubMask", AnyNumber},
    {"_completedFTUEs", AnyNumber},
    {"_forcedAbilityTriggers", AnyNumber},
};

const NumberRange* OwnRangeOf(const Type& record, const Field& field) {
    for (const auto& [name, range] : OwnRanges) {
        const size_t dot = name.find('.');
        const bool isOfRecord = dot == name.npos || name.substr(0, dot) == record.name;
        if (isOfRecord && name.substr(dot + 1) == field.name) return &range;
    }
    return nullptr;
}

// A value in the tree, and the field that it lies in.
struct RangedValue {
    const Type& type;
    std::string_view field;
    const NumberRange* ownRange;

    template <class Number>
    void Limit(void* value, NumberRange usual) const {
        Number& number = *static_cast<Number*>(value);
        const NumberRange range = ownRange ? *ownRange : usual;
        const double limited = std::clamp(double(number), range.least, range.most);
        if (limited == double(number)) return;
        logInfo("The save's {} was {}, and is now {}", field, number, limited);
        number = Number(limited);
    }

    void Visit(void* value) const {
        switch (type.kind) {
            case Type::Kind::Signed:
                if (type.size == sizeof(int32_t)) Limit<int32_t>(value, {-LargestInt, LargestInt});
                if (type.size == sizeof(int64_t)) Limit<int64_t>(value, {-LargestLong, LargestLong});
                break;
            case Type::Kind::Real:
                if (type.size == sizeof(double)) Limit<double>(value, AnyNumber);
                break;
            case Type::Kind::Record:
                for (const auto* fields : {&type.bases, &type.fields}) {
                    for (const Field& each : *fields)
                        RangedValue{each.type(), each.name, OwnRangeOf(type, each)}.Visit((char*)value + each.offset);
                }
                break;
            case Type::Kind::Holder:
                if (void* held = type.held(value)) Element().Visit(held);
                break;
            case Type::Kind::List:
                for (size_t i = 0; i < type.count(value); ++i) Element().Visit(type.at(value, i));
                break;
            case Type::Kind::Map: {
                RangedValue element = Element();
                type.each(value, &element, [](void* each, const void*, const void* entry) {
                    static_cast<RangedValue*>(each)->Visit(const_cast<void*>(entry));
                });
                break;
            }
            default: break;
        }
    }

    RangedValue Element() const { return {type.element(), field, ownRange}; }
};
}  // namespace

void BringIntoRange(SaveData& save) { RangedValue{typeOf<SaveData>(), "", nullptr}.Visit(&save); }
