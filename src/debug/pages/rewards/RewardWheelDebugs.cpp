#include "backend/cohorting/CohortingService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/data/RefillSaveData.h"
#include "core/text/NumberText.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/PrintoutBuilder.h"
#include "debug/pages/rewards/AmountCodes.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"
#include "rewards/wheel/RewardWheelService.h"
#include "rewards/wheel/RewardWheelSettings.h"

// Debug page that forces the reward wheel's result, and skips the timers of its free and ad spins.
class RewardWheelDebugs : public BaseDebugOptions {
public:
    RewardWheelDebugs();

private:
    void Step(int direction);
    void PublishRequest() const;
    void SetEndlessSpins(bool areEndless);
    void SkipFreeTimer();
    void SkipAdTimer();
    void PrintAll() const;
    std::string Describe(const RewardData& reward) const;

    const WheelSlots& Slots() const { return _wheel->Settings().GetAllRewards(_cohorting->CurrentCohortProfile); }
    RewardWheelSaveData& Spins() const { return *_playerDataService->Section<RewardWheelSaveData>(); }

    Inject<RewardWheelService> _wheel;
    Inject<CohortingService> _cohorting;
    Inject<GlobalElementRegister> _elements;
    ListCursor<RewardWheelRewardData> _slots{[this] { return Slots(); }, &RewardWheelRewardData::Name};
    bool _forcesReward = false, _hasEndlessSpins = false;
};
DEBUG_PAGE(RewardWheelDebugs, Level)

RewardWheelDebugs::RewardWheelDebugs() {
    category("Reward Wheel Options");
    value("SelectedItem", [this] { return _slots.Numbered(); });
    button("NextItem", [this] { Step(1); });
    button("PreviousItem", [this] { Step(-1); });
    value("SelectedItemChance", [this] {
        const auto slot = _slots.Selected();
        return slot ? ToPatternString(slot->WeightedChance, "0") + "%" : "";
    });
    field(
        "ForceDebugReward", [this] { return _forcesReward; },
        [this](bool forces) {
            _forcesReward = forces;
            PublishRequest();
        });
    field("EnableEndlessSpins", [this] { return _hasEndlessSpins; }, &RewardWheelDebugs::SetEndlessSpins);
    button("UpdateDebugRewardData", &RewardWheelDebugs::PublishRequest);
    button("RewardWheelSkipFreeTimer", &RewardWheelDebugs::SkipFreeTimer);
    button("ResetAdWatchCooldown", &RewardWheelDebugs::SkipAdTimer);
    button("PrintAllRewardWheelData", &RewardWheelDebugs::PrintAll);
    button("SimulateRewardWheelProbabilities", [this] { _wheel->Settings().PrintSimulation(); });

    on([this](const RewardWheelEndedEvent&) {
        if (_hasEndlessSpins) SkipFreeTimer();
    });
    PublishRequest();
}

void RewardWheelDebugs::Step(int direction) {
    _slots.Step(direction);
    PublishRequest();
}

void RewardWheelDebugs::PublishRequest() const {
    if (const auto slot = _slots.Selected())
        publish(DebugRewardWheelEvent{.SelectedRewardId = slot->Name(), .OverrideReward = _forcesReward});
}

void RewardWheelDebugs::SetEndlessSpins(bool areEndless) {
    _hasEndlessSpins = areEndless;
    if (areEndless) SkipFreeTimer();
}

void RewardWheelDebugs::SkipFreeTimer() {
    PublishRequest();
    if (Spins().StoredFreeSpins < _wheel->Settings().MaxStorableSpins)
        Spins().LastFreeSpinTimeStamp -= TimeSpan::FromSeconds(_wheel->GetNextRewardSpinInSeconds()).Ticks;
}

void RewardWheelDebugs::SkipAdTimer() {
    PublishRequest();
    if (Spins().StoredAdSpins < _wheel->Settings().MaxStorableAdSpins)
        Spins().LastAdSpinTimeStamp -= TimeSpan::FromSeconds(_wheel->GetNextAdRewardSpinInSeconds()).Ticks;
}

void RewardWheelDebugs::PrintAll() const {
    constexpr size_t RuleWidth = 51;
    const RewardWheelSettings& settings = _wheel->Settings();
    PrintoutBuilder text;
    text.line("Active Reward Wheel Information ")
        .line("Max Storable Spins: {} ", settings.MaxStorableSpins)
        .line("Mins To Refresh Spins: {} ", settings.MinutesToRefreshSpins)
        .line("Max Storable Ad Spins: {} ", settings.MaxStorableAdSpins)
        .line("Mins To Refresh Ad Spins: {} ", settings.MinutesToRefreshAdSpins)
        .line("All Active Rewards: ")
        .rule(RuleWidth);
    int number = 0;
    for (const RewardWheelRewardData& slot : Slots()) {
        text.row("Reward Number", ++number)
            .line("{}", slot.Data() ? Describe(*slot.Data()) : "None")
            .line("Chance To Earn: {}%", slot.WeightedChance)
            .line("Max Allowed In A Row: {} ", slot.MaxInARowAllowed)
            .rule(RuleWidth);
    }
    text.print();
}

std::string RewardWheelDebugs::Describe(const RewardData& reward) const {
    if (const auto* gold = dynamic_cast<const RewardCurrencyInSeconds*>(&reward)) {
        return format(
            "- Currency: {}\n\t- x{} Seconds of automated income\n\t- x{} Minutes of automated income\n "
            "\t- Final Gold Amount: {}",
            enumName(gold->CurrencyType), gold->SecondsOfIncome, gold->SecondsOfIncome / 60,
            FormatWithSuffix(_wheel->GoldOf(*gold)));
    }
    if (const auto* items = dynamic_cast<const RewardConsumable*>(&reward)) {
        const float minutes = TimeSkipArchetypeUtility::MinutesSkippedBy(*items);
        return format("Time Skip: {}\n\t- x{} Minute(s)\n\t- {} Hour(s)", _elements->GetElementName(items->VariantId),
                      minutes, ToPatternString(minutes / 60, "0.##"));
    }
    if (const auto* worker = dynamic_cast<const RewardWorker*>(&reward))
        return format("- Worker Wumble at {} Levels above current Purchase Level", worker->WorkerModifier);
    return format("Unknown Reward Type: {}", enumName(reward.RewardType()));
}
