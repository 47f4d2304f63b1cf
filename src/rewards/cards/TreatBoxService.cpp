#include "rewards/cards/TreatBoxService.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/PickupData.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxSettings.h"

namespace {
// Treat boxes, and the cards that improve them.
constexpr std::pair<TreatBoxStatTypes, CardStatTypes> TREAT_CARDS[] = {
    {TreatBoxStatTypes::TreatBoxWorkerDps, CardStatTypes::GlobalTreatBoxWorkerDps},
    {TreatBoxStatTypes::TreatBoxAllFactoryIncome, CardStatTypes::GlobalTreatBoxAllFactoryIncome},
    {TreatBoxStatTypes::TreatBoxWorkerCostReduction, CardStatTypes::GlobalTreatBoxWorkerCostReduction}};

// Returns the effect of one box. Panels show the same number.
double treatEffect(TreatBoxStatTypes stat, double multiplier, double video) {
    using enum TreatBoxStatTypes;
    switch (stat) {
        case TreatBoxWorkerDps:
        case TreatBoxAllFactoryIncome: return (multiplier - 1) * video + 1;
        case TreatBoxBonusBoxGold: return (multiplier - 1) * video;
        case TreatBoxFactorySpeed: return (1 - multiplier) * video;
        default: return multiplier * video;
    }
}

double withTreat(TreatBoxStatTypes stat, double value, double effect) {
    using enum TreatBoxStatTypes;
    switch (stat) {
        case TreatBoxWorkerDps:
        case TreatBoxAllFactoryIncome:
        case TreatBoxBaseObstacleProfit:
        case TreatBoxBonusBoxGold: return value * effect;
        case TreatBoxWorkerCostReduction: return value / effect;
        case TreatBoxWorkerSpawnTimeReduction: return value - effect;
        case TreatBoxFactorySpeed: return value * (1 - effect);
        case TreatBoxWumbleLimit:
        case TreatBoxWumbleCriticalChance:
        case TreatBoxBaseWumbleSpawnerLevel:
        case TreatBoxWumbleCriticalChanceMultiplier: return value + effect;
    }
    return value;
}
}  // namespace

TreatBoxService::TreatBoxService() : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<TreatBoxSettings>()) {
    on(&TreatBoxService::LoadBoxes);
    on(&TreatBoxService::GrantTreatBox);
    for (const TreatBoxMappingData& mapping : _settings.AllTreatBoxMappedData)
        AddressableFactory::PreLoadSprite(mapping.TreatBoxData->IconAddress);
}

double TreatBoxService::Multiplier(const TreatBoxData& box) const {
    for (const auto [stat, card] : TREAT_CARDS) {
        if (stat == box.TreatStatType) return float(_cardInfo->TryGetStatCardValue(card).value_or(box.BaseMultiplier));
    }
    return box.BaseMultiplier;
}

double TreatBoxService::ModifyValue(TreatBoxStatTypes stat, double value) const {
    for (const auto& [box, record] : _boxes) {
        if (box->TreatStatType != stat) continue;
        const double video = record->HasAdWatchedValue ? box->AdWatchMultiplier : 1;
        value = withTreat(stat, value, treatEffect(stat, Multiplier(*box), video));
    }
    return value;
}

double TreatBoxService::GetVisualTreatBoxStatValue(TreatBoxStatTypes stat, bool withAdWatchBonus) const {
    const TreatBoxMappingData* mapping = _settings.TryGetMapping(stat);
    if (!mapping) {
        logError("Missing treat box for treat type {}", enumName(stat));
        return 0;
    }
    const TreatBoxData& box = *mapping->TreatBoxData;
    return treatEffect(stat, Multiplier(box), withAdWatchBonus ? box.AdWatchMultiplier : 1);
}

double TreatBoxService::GetCardVisualValue(CardStatTypes stat, double value) const {
    for (const auto [improved, card] : TREAT_CARDS) {
        if (card != stat) continue;
        const TreatBoxMappingData* mapping = _settings.TryGetMapping(improved);
        if (!mapping) return value;
        const double base = mapping->TreatBoxData->BaseMultiplier;
        return improved == TreatBoxStatTypes::TreatBoxWorkerDps ? value - base + 1 : value / base;
    }
    return value;
}

const TreatBoxData& TreatBoxService::GetTreatBoxData(ObstacleRewardTypes type) const {
    if (const TreatBoxMappingData* mapping = _settings.TryGetMapping(type)) return *mapping->TreatBoxData;
    throw Error("TreatBoxSettings have no box for {}", enumName(type));
}

TreatBoxStatTypes TreatBoxService::GetStatType(ObstacleRewardTypes type) const {
    return GetTreatBoxData(type).TreatStatType;
}

ObstacleRewardTypes TreatBoxService::GetObstacleType(TreatBoxStatTypes stat) const {
    if (const TreatBoxMappingData* mapping = _settings.TryGetMapping(stat)) return mapping->TreatBoxType;
    throw Error("TreatBoxSettings have no box for {}", enumName(stat));
}

void TreatBoxService::LoadBoxes(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<AllTreatBoxSaveData>();
    _boxes.clear();
    const std::vector<TreatBoxMappingData>& known = _settings.AllTreatBoxMappedData;
    if (known.empty()) return;
    for (const Record<TreatBoxSaveData>& record : _saveData->TreatBoxSaveDataList) {
        record->Convert();
        if (!_settings.TryGetMapping(record->ObstacleType))  // the box no longer exists: replace it with a random one
            record->ObstacleType = known[GameRandom->NextInt(int(known.size()))].TreatBoxType;
        _boxes.push_back({&GetTreatBoxData(record->ObstacleType), record});
    }
}

void TreatBoxService::GrantTreatBox(const GrantTreatBoxEvent& grant) {
    const TreatBoxData& data = GetTreatBoxData(grant.StatType);
    if (grant.Upgrade) {
        const auto plain = std::ranges::find_if(
            _boxes, [&](const TreatBoxInstance& box) { return box.Data == &data && !box.Record->HasAdWatchedValue; });
        if (plain == _boxes.end()) return;
        plain->Record->HasAdWatchedValue = true;
    } else {
        _boxes.push_back(
            {&data, _saveData->TreatBoxSaveDataList.emplace_back(TreatBoxSaveData{
                        .HasAdWatchedValue = grant.AdWatched, .ObstacleType = grant.StatType, .Converted = true})});
    }
    publish(SaveGameEvent{.HasPlayed = true, .Source = "GrantTreatBoxCallBack"});
    publish(StatsUpdatedEvent());
}

void TreatBoxService::RemoveAllTreats() {
    _boxes.clear();
    _saveData->TreatBoxSaveDataList.clear();
    publish(StatsUpdatedEvent());
    publish(SaveGameEvent{.Source = "RemoveAllTreats"});
}
