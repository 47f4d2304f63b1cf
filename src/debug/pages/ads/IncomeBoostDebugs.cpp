#include <climits>
#include <cmath>

#include "ads/boosts/IncomeBoostsService.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/time/ITimeService.h"
#include "debug/console/BaseDebugOptions.h"
#include "engine/base/log.h"

// Debug page that changes the remaining time of income boosts. IncomeBoostsService may later shorten a boost to the
// maximum that watching ads can give.
class IncomeBoostDebugs : public BaseDebugOptions {
public:
    IncomeBoostDebugs();

private:
    static constexpr IncomeBoostTypes UsableBoosts[] = {IncomeBoostTypes::WatchAd_FactoryIncomeBoost};
    static constexpr double MostMinutes = 1e7;

    static Saved<IncomeBoost> BoostIn(const CampaignData& campaign, IncomeBoostTypes type);
    static void MoveEnd(IncomeBoost& boost, double minutes);
    Saved<CampaignData> EventCampaign() const;
    Saved<IncomeBoost> ActiveBoost(IncomeBoostTypes type) const;
    void AdjustTimers(const Saved<CampaignData>& campaign) const;
    void FinishAllBoostTimers() const;
    double MinutesToEnd(const IncomeBoost& boost) const;
    float RemainingMinutes(IncomeBoostTypes type) const;
    void SetRemainingMinutes(IncomeBoostTypes type, float minutes) const;

    float _minsToAdjustBoostBy = 60, _incomeBoostMultiplier = 2;
    Inject<IncomeBoostsService> _boosts;
    Inject<ITimeService> _timeService;
};
DEBUG_PAGE(IncomeBoostDebugs, Level)

IncomeBoostDebugs::IncomeBoostDebugs() {
    category("Income Boost Options");
    field("MinsToAdjustBoostBy", _minsToAdjustBoostBy).range(-MostMinutes, MostMinutes);
    field("IncomeBoostMultiplier", _incomeBoostMultiplier).range(0, 1e9);
    button("AdjustMainGameTimer", [this] { AdjustTimers(_playerDataService->MainSection<CampaignData>()); });
    button("AdjustLTETimer", [this] { AdjustTimers(EventCampaign()); });
    button("FinishAllBoostTimers", &IncomeBoostDebugs::FinishAllBoostTimers);
    for (const IncomeBoostTypes type : UsableBoosts) {
        field(
            enumName(type), [this, type] { return RemainingMinutes(type); },
            [this, type](float minutes) { SetRemainingMinutes(type, minutes); })
            .range(-MostMinutes, MostMinutes);
    }
}

Saved<IncomeBoost> IncomeBoostDebugs::BoostIn(const CampaignData& campaign, IncomeBoostTypes type) {
    for (const auto& boost : campaign.IncomeBoosts) {
        if (boost->BoostType == type) return boost;
    }
    return {};
}

void IncomeBoostDebugs::MoveEnd(IncomeBoost& boost, double minutes) {
    (minutes < 0 ? boost.Time.Start : boost.Time.Duration) += SecondsToTicks(minutes * 60);
}

Saved<CampaignData> IncomeBoostDebugs::EventCampaign() const {
    const auto event = _playerDataService->Section<ActiveLTEData>();
    if (!event) return {};
    return event->LTECampaignData;
}

Saved<IncomeBoost> IncomeBoostDebugs::ActiveBoost(IncomeBoostTypes type) const {
    return BoostIn(*_playerDataService->Section<CampaignData>(), type);
}

void IncomeBoostDebugs::AdjustTimers(const Saved<CampaignData>& campaign) const {
    if (!campaign) return logError("[IncomeBoostDebugs] Unable to make adjustments, no campaign data could be found");
    for (const IncomeBoostTypes type : UsableBoosts) {
        Saved<IncomeBoost> boost = BoostIn(*campaign, type);
        if (!boost && _minsToAdjustBoostBy >= 0)
            boost = campaign->IncomeBoosts.emplace_back(
                IncomeBoost{type, _incomeBoostMultiplier, {_timeService->NowTicks(), 0}});
        if (boost) MoveEnd(*boost, _minsToAdjustBoostBy);
    }
}

void IncomeBoostDebugs::FinishAllBoostTimers() const {
    for (const Saved<CampaignData>& campaign : {EventCampaign(), _playerDataService->MainSection<CampaignData>()}) {
        if (!campaign) continue;
        for (const auto& boost : campaign->IncomeBoosts) boost->Time.Start -= boost->Time.Duration;
    }
}

double IncomeBoostDebugs::MinutesToEnd(const IncomeBoost& boost) const {
    return TicksToSeconds(boost.Time.End() - _timeService->NowTicks()) / 60;
}

float IncomeBoostDebugs::RemainingMinutes(IncomeBoostTypes type) const {
    const Saved<IncomeBoost> boost = ActiveBoost(type);
    if (!boost || _timeService->NowTicks() < boost->Time.Start) return 0;
    return float(std::nearbyint(std::max(MinutesToEnd(*boost), 0.0)));
}

void IncomeBoostDebugs::SetRemainingMinutes(IncomeBoostTypes type, float minutes) const {
    if (const Saved<IncomeBoost> boost = ActiveBoost(type))
        MoveEnd(*boost, minutes - MinutesToEnd(*boost));
    else if (minutes > 0)
        _boosts->AddBoost(type, _incomeBoostMultiplier, int(minutes), INT_MAX, true);
}
