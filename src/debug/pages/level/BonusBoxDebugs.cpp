#include "core/save/data/LevelState.h"
#include "core/save/data/SpawnerData.h"
#include "core/text/DurationText.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "level/api/BoxMessages.h"
#include "level/launcher/BonusBoxController.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "level/launcher/SpawnerController.h"
#include "level/launcher/SpawnerSettings.h"

static constexpr size_t PoolRule = 47;

static void PrintBonusRewards(PrintoutBuilder& out, std::string_view title, std::string_view whenEmpty,
                              const std::vector<BonusTimerReward>& entries) {
    out.line(title).rule(PoolRule);
    if (entries.empty()) out.line(whenEmpty).rule(PoolRule);
    for (const BonusTimerReward& entry : entries) {
        out.row("Reward", entry.Reward.name())
            .row("Repeat Limit", entry.MaxInARowAllowed)
            .row("Is Infinite", entry.Infinite)
            .row("Spawn Weight", entry.SpawnChance)
            .row("Max Quantity", entry.MaxQuantity)
            .rule(49);
    }
}

static void PrintBonusPools(const BonusTimerRewards& settings, const SpawnerData& data, int64_t nowTicks) {
    const std::vector<BonusBoxRewardType>& pools = settings.GetActiveRewards(data, nowTicks);
    PrintoutBuilder summary;
    summary.line("Bonus Box Rewards:")
        .rule(PoolRule)
        .line("Bonus Box Spawn Timer: {} Seconds", settings.SpawnTimer)
        .line("Bonus Box Reward Reset Timer: {} Hours", settings.LimitedSpawnCooldown / 3600)
        .line("Segment duration: {} Hours", settings.PurchaserSegmentDurationHours)
        .row("Segment Active", data.SegmentResetTime > nowTicks)
        .rule(PoolRule)
        .line("Reward Box Type Chances")
        .rule(PoolRule);
    for (const BonusBoxRewardType& pool : pools) summary.line("{} Box Chance: {}", pool.BoxRewardType, pool.Weighting);
    summary.print();

    for (const BonusBoxRewardType& pool : pools) {
        PrintoutBuilder out;
        out.line("{} Bonus Box Rewards", pool.BoxRewardType)
            .rule(PoolRule)
            .line("{} Unlimited Reward Chance: {}", pool.BoxRewardType, pool.UnlimitedRewardWeighting)
            .line("{} Limited Reward Chance: {}", pool.BoxRewardType, pool.LimitedRewardWeighting)
            .rule(PoolRule);
        PrintBonusRewards(out, "Unlimited Rewards:", "No Unlimited Rewards", pool.AllUnlimitedRewards);
        PrintBonusRewards(out, "Limited Rewards:", "No Limited Rewards", pool.AllLimitedRewards);
        PrintBonusRewards(out, "Dare Diri Replacement Rewards:", "No Dare Diri Replacement Set",
                          std::vector(pool.DareDiriOverrideReward.Reward ? 1 : 0, pool.DareDiriOverrideReward));
        out.print();
    }
}

// Debug page that spawns bonus boxes, and can force their reward.
class BonusBoxDebugs : public BaseLevelDebugOptions {
public:
    BonusBoxDebugs();

private:
    std::vector<BonusDrawResult> AllRewards() const;
    void SpawnBonusBox();
    void UpdateDebugData() const;
    std::string Remaining(const std::vector<BonusDrawResult>& rewards) const;
    int SegmentSeconds() const;
    void SetSegmentSeconds(int seconds);
    const BonusTimerRewards& Pools() const { return Settings<SpawnerSettings>().BonusTimerRewards; }
    SpawnerData& Data() const { return *Level().SpawnerData; }
    template <class Show>
    void OfSelected(std::string name, Show show) {
        value(std::move(name), [this, show] {
            const std::optional<BonusDrawResult> selected = _rewards.Selected();
            return selected ? DebugText(show(*selected)) : "None";
        });
    }

    ListCursor<BonusDrawResult> _rewards{[this] { return AllRewards(); },
                                         [](const BonusDrawResult& each) { return each.Entry->Reward.name(); }};
    bool _ignoreSpawnLimit = false, _forceReward = false;
    Inject<BonusBoxController> _bonusBoxes;
    Inject<BonusBoxRewardLimits> _limits;
    Inject<SpawnerController> _spawner;
};
DEBUG_PAGE(BonusBoxDebugs, Level)

BonusBoxDebugs::BonusBoxDebugs() {
    category("Bonus Box Options");
    button("SpawnBonusBox", &BonusBoxDebugs::SpawnBonusBox);
    field("IgnoreSpawnLimit", _ignoreSpawnLimit);
    value("SelectedReward", [this] { return _rewards.SelectedName(); });
    for (const int direction : {1, -1}) {
        button(direction > 0 ? "NextReward" : "PreviousReward", [this, direction] {
            _rewards.Step(direction);
            UpdateDebugData();
        });
    }
    field("ForceReward", _forceReward);
    button("UpdateDebugData", &BonusBoxDebugs::UpdateDebugData);
    button("ResetBonusBoxRewardLimitTimer", [this] {
        if (auto& ticks = Data().SpawnLimitResetTimeTicks) *ticks -= SecondsToTicks(Pools().LimitedSpawnCooldown);
    });
    OfSelected("RemainingSelectedRewards", [this](const BonusDrawResult& reward) { return Remaining({reward}); });
    value("RemainingAllRewards", [this] { return Remaining(AllRewards()); });
    OfSelected("SelectedItemWeighting", [](const BonusDrawResult& reward) { return reward.Entry->SpawnChance; });
    OfSelected("SelectedBoxType", [](const BonusDrawResult& reward) { return reward.Kind; });
    button("PrintBonusBoxRewardsToConsole", [this] { PrintBonusPools(Pools(), Data(), _timeService->NowTicks()); });
    value("BonusBoxRewardsResetIn", [this]() -> std::string {
        const std::optional<int64_t> ticks = Data().SpawnLimitResetTimeTicks;
        if (!ticks) return "None";
        return GetFormattedTimeFromTicks(std::max<int64_t>(*ticks - _timeService->NowTicks(), 0),
                                         TimeFormatOptions::SequentialNumbersOnly, 4, false, true);
    });
    field("BonusBoxSegmentTimeRemaining", &BonusBoxDebugs::SegmentSeconds, &BonusBoxDebugs::SetSegmentSeconds);
}

std::vector<BonusDrawResult> BonusBoxDebugs::AllRewards() const {
    std::vector<BonusDrawResult> all;
    for (const BonusBoxRewardType& pool : Pools().AllBonusBoxRewards) {
        for (const auto* list : {&pool.AllLimitedRewards, &pool.AllUnlimitedRewards}) {
            for (const BonusTimerReward& entry : *list) all.push_back({pool.BoxRewardType, &entry});
        }
    }
    return all;
}

void BonusBoxDebugs::SpawnBonusBox() {
    const std::optional<GridVector> cell = _bonusBoxes->CanSpawnBonusBox(_ignoreSpawnLimit);
    if (!cell && !_ignoreSpawnLimit) return;
    publish(SpawnBoxEvent{.Pos = cell.value_or(_spawner->CanSpawnBox(true).value_or(GridVector())),
                          .RewardType = RewardTypes::Bonus,
                          .RewardBoxType = RewardBoxTypes::BonusBox});
}

void BonusBoxDebugs::UpdateDebugData() const {
    if (const std::optional<BonusDrawResult> reward = _rewards.Selected())
        publish(DebugBonusBoxChangedEvent{.SelectedRewardId = {reward->Kind, reward->Entry->Reward.name()},
                                          .OverrideReward = _forceReward});
}

std::string BonusBoxDebugs::Remaining(const std::vector<BonusDrawResult>& rewards) const {
    const std::map<std::string, int>& spawned = Data().LimitedSpawnedQuantity;
    int most = 0, used = 0;
    for (const BonusDrawResult& reward : rewards) {
        most += reward.Entry->MaxQuantity;
        if (const auto found = spawned.find(reward.Entry->Reward.name()); found != spawned.end()) used += found->second;
    }
    return format("{} / {}", most - used, most);
}

int BonusBoxDebugs::SegmentSeconds() const {
    const int64_t now = _timeService->NowTicks();
    return int((Data().SegmentResetTime.value_or(now) - now) / TicksPerSecond);
}

void BonusBoxDebugs::SetSegmentSeconds(int seconds) {
    Data().SegmentResetTime = _timeService->NowTicks() + seconds * TicksPerSecond;
    _limits->PostProcessCohortingProfiles();
}
