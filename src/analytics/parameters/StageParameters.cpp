#include "analytics/parameters/StageParameters.h"

#include "analytics/Guarded.h"
#include "analytics/parameters/AnalyticText.h"
#include "analytics/parameters/RaceAnalyticsData.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "core/util/Numbers.h"
#include "events/api/LTESettings.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "level/api/LevelLayoutSet.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/layout/LevelLayout.h"
#include "outside/DeviceClock.h"
#include "shop/purchases/SubscriptionService.h"

Json StageParameters::GetStageParameters() const {
    Json parameters = Json::object();
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>();
    if (!_playerDataService->GetSaveData() || !levels) return parameters;
    Guarded("stageParameters", [&] {
        // While the player switches between the main campaign and an event, the index may still be that of the previous
        // campaign.
        if (const int index = _campaignProgress->CurrentLevelIndex(); index >= 0 && index < levels->TotalLevels()) {
            const GridVector size = levels->levels[size_t(index)]->GetMaxGridLength();
            AddMembers(parameters, "xMax", std::to_string(size.x), "yMax", std::to_string(size.z), "mapID",
                       levels->GetLevelAnalyticID(index));
        }
        AddFeature(parameters);
        const auto& entry = _playerDataService->MainSection<AnalyticsSaveDataStruct>()->RollingStartAnalyticsTracking;
        const DateTime now(_deviceClock->UtcTicks(), DateTimeKind::Utc), local = now.ToLocalTime();
        parameters.set("featureEntryDte",
                       "LTE_" + ToUnixTimeStampString(DateTime(entry.entryDateTime, DateTimeKind::Utc)));
        parameters.set("dteTimeZone", ToGeneralString((local - now).TotalHours()));
        parameters.set("playerLocalTime", ToUnixTimeStampString(local));
        parameters.set("subscriptionStatus", _subscriptions->GetSubscriptionStatus());
    });
    return parameters;
}

// Adds the current event or, in the main campaign, the level's team race.
void StageParameters::AddFeature(Json& parameters) const {
    if (_activeCampaign->IsEvent()) {
        const auto* event = _configService->GetDynamicConfig<LTESettings>();
        if (!event) return;
        const auto record = _playerDataService->Section<ActiveLTEData>();
        parameters.set("featureVer", format("LTE_{}", event->LTEVersion));
        parameters.set("featureDte", record ? "LTE_" + ToUnixTimeStampString(record->StartDate) : "");
        parameters.set("featureId", "LTE_" + event->LTEID);
    } else if (const auto race = CoopRaceAnalyticsData::OfLevel()) {
        parameters.set("featureStr", ToUnixTimeStampString(race->Start));
        parameters.set("featureEnd", ToUnixTimeStampString(race->End));
        parameters.set("featureVer", race->Version);
        parameters.set("featureLps", format("{:.7g}", race->SecondsPassed));
        parameters.set("featurePro", race->Profile);
        parameters.set("featureId", race->Id);
        parameters.set("entryRandTime", std::to_string(race->RandomStartingMin));
    }
}

namespace {
// Statistics of the current stage so far. Outside a level, all numbers are 0.
struct StageSummary {
    StageAnalyticsTracking Totals;
    int ActiveFactories = 0, AutomatedFactories = 0;
    BoneRaceAnalyticsData Bones;
    std::optional<CoopRaceAnalyticsData> Race;
    int LeaderboardPosition = 0;
    bool IsInEvent = false;

    Json Currencies(const std::map<CurrencyTypes, double>& totals) const {
        using enum CurrencyTypes;
        Json json = Json::object();
        for (const auto& [currency, amount] : totals) {
            const bool isOfEvent = IsInEvent && (currency == Elixir || currency == Flag);
            if (currency != Gold) json.set((isOfEvent ? "LTE_" : "") + LowerCaseName(currency), amount);
        }
        if (Race) json.set("featureScr", Race->PlayerPoints);
        return json;
    }

    Json ToJson(bool isInLevel) const {
        Json json;
        json.set("totalGenerated", isInLevel ? Currencies(Totals.totalGenerated) : nullptr);
        json.set("totalClaimed", isInLevel ? Currencies(Totals.totalClaimed) : nullptr);
        json.set("workers", JsonObject("spawned", Totals.workers.spawned, "mergeEvents", Totals.workers.mergeEvents));
        json.set("dareDiris", toJson(Totals.dareDiris));
        json.set("factories", JsonObject("active", ActiveFactories, "automated", AutomatedFactories, "goldUsed",
                                         nullptr, "goldEarned", nullptr));
        json.set("jubbleBone", JsonObject("boneSpawned", Bones.BonesSpawned, "boneClaimed", Bones.BonesCollected,
                                          "timeActive", Bones.SecondsActive, "objective", Bones.Rewards, "remaining",
                                          Bones.Rewards - Bones.BonesCollected));
        json.set("featurePos", Race ? Race->PlayerPosition : LeaderboardPosition);
        json.set("featurePro", Race ? Json(Race->Profile) : nullptr);
        return json;
    }
};
}  // namespace

Json StageParameters::GetStageSummary() const {
    const auto record = _playerDataService->Section<AnalyticsSaveDataStruct>();
    if (!record || !_incomeGenerators) return StageSummary().ToJson(false);
    const bool isInEvent = _activeCampaign->IsEvent();
    StageSummary summary{.Totals = record->AnalyticsTrackForStage,
                         .Bones = BoneRaceAnalyticsData::OfLevel().value_or(BoneRaceAnalyticsData()),
                         .Race = CoopRaceAnalyticsData::OfLevel(),
                         .LeaderboardPosition = isInEvent ? LeaderboardPosition() : 0,
                         .IsInEvent = isInEvent};
    const IncomeGeneratorFactory& generators = *_incomeGenerators;
    for (int i = 0; i < generators.TotalIncomeGenerators(); ++i) {
        summary.ActiveFactories += generators[i].IsGeneratingIncome();
        summary.AutomatedFactories += generators[i].GeneratorState() == IncomeGeneratorStates::Automated;
    }
    return summary.ToJson(true);
}

int StageParameters::LeaderboardPosition() const {
    if (_playerCurrencies->GetCurrency(CurrencyTypes::Trophy) <= 0 || !_leaderboard) return 0;
    // Use FindPlace and not Refresh, which may pick new opponents: sending a report must not change the game.
    const std::optional<BracketPlayerPosition> place = _leaderboard->FindPlace();
    return place ? place->position : 0;
}

std::optional<BlossomSummary> StageParameters::FirstBlossom() const {
    if (!_blossoms || _blossoms->Count() == 0) return std::nullopt;
    return _blossoms->TryGetBlossomSummary((*_blossoms)[0]);
}

std::string StageParameters::GetParallelProgressionStatus() const {
    const auto bones = BoneRaceAnalyticsData::OfLevel();
    if (!bones && !_blossoms) return "DEFAULT";
    return (bones && bones->IsActive) || (_blossoms && _blossoms->Count() > 0) ? "ACTIVE" : "INACTIVE";
}

Json StageParameters::GetParallelProgressionParameters() const {
    const auto state = [](bool isActive, bool isOver) {
        return !isActive ? "INACTIVE" : isOver ? "COMPLETED" : "INPROGRESS";
    };
    Json parameters;
    if (const auto bones = BoneRaceAnalyticsData::OfLevel())
        parameters.set("Bone", state(bones->IsActive, bones->BonesCollected >= bones->Rewards));
    if (_blossoms) {
        const auto blossom = FirstBlossom();
        parameters.set("Blossom", state(bool(blossom), blossom && blossom->Expired));
    }
    return parameters;
}

Json StageParameters::GetParallelProgressionSummary() const {
    const auto progress = [](int lapsed, int remaining, int duration, int extensions, int target, int current) {
        return JsonObject("timeLapsed", lapsed, "timeRemaining", remaining, "totalDuration", duration, "extensions",
                          extensions, "parallelTarget", target, "parallelCurrent", current);
    };
    Json summary;
    if (const auto bones = BoneRaceAnalyticsData::OfLevel(); bones && bones->IsActive) {
        summary.set("Bone", progress(bones->SecondsActive, bones->SecondsRemaining, bones->DurationSeconds,
                                     bones->Extensions, bones->Rewards, bones->BonesCollected));
    }
    if (const auto blossom = FirstBlossom()) {
        const auto whole = [](TimeSpan time) { return Truncate<int>(RoundHalfEven(time.TotalSeconds())); };
        const DateTime now = _timeService->Now();
        const int duration = whole(blossom->Duration);
        summary.set("Blossom",
                    progress(std::min(duration, whole(now - DateTime(blossom->StartTime))),
                             std::max(0, whole(blossom->EndTime() - now)), duration, blossom->ExtensionCount, 0, 0));
    }
    return summary;
}
