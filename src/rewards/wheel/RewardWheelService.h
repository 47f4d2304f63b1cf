#pragma once
#include <optional>

#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardWheelMessages.h"

class CohortingService;
class GetSaveDataEvent;
class ICardInfo;
class ILevelInfoForWheel;
class InventoryLimitTestService;
class InventoryService;
class ITimeService;
class RefillingAllowance;
class SystemUnlockingService;
struct RewardWheelRewardData;
struct RewardWheelSaveData;
struct RewardWheelSettings;

// The prize of a spin, which the player has already, and the slot at which the wheel is to stop.
struct WheelSpinResult {
    std::shared_ptr<const RewardResults> Results;  // never null
    int SlotIndex = 0;
};

// Keeps the wheel's free spins and video spins, and chooses and pays the prize of each.
class RewardWheelService : public LivingObject {
public:
    using Rewards = std::vector<std::shared_ptr<const RewardData>>;
    RewardWheelService();

    // Spends a stored spin, and gives and returns its prize. Returns nothing without a stored spin, or if no prize can
    // be given; the spin is then kept. Won gold is held back from the bar until the caller releases it.
    std::optional<WheelSpinResult> TryClaimRewardWheel();
    std::optional<WheelSpinResult> TryClaimAdRewardWheel();  // call this once the video has been watched

    int GetStoredSpinAmount() const;
    int GetStoredAdSpinAmount() const;
    float GetNextRewardSpinInSeconds() const;  // returns 0 or less once the spin is due
    float GetNextAdRewardSpinInSeconds() const;
    const RewardWheelSettings& Settings() const { return _settings; }

    // These functions return the rewards on the slots, and what those rewards would pay now.
    Rewards GetDisplayRewardData() const;
    double GoldOf(const RewardCurrencyInSeconds& reward) const;
    int LevelIndexOf(const RewardWorker& reward) const;  // ignores the catch-up rule

    // These functions are for the tutorial. Every spin gives the forced reward that was pushed last, until that reward
    // is popped.
    void PushForcedReward(std::shared_ptr<const RewardData> reward);
    bool PopForcedReward();
    void ResetFreeRewardSpin();  // if no free spin is stored, the next one is due at once

private:
    void TakeSaveData(const GetSaveDataEvent& sections);
    void Tick();
    void UpdateSpins(RefillingAllowance spins, const char* source);
    RefillingAllowance FreeSpins() const;
    RefillingAllowance AdSpins() const;

    std::optional<WheelSpinResult> Claim(RefillingAllowance spins, const char* source);
    std::optional<WheelSpinResult> GiveForcedPrize();
    std::optional<WheelSpinResult> GiveRandomPrize();
    const std::vector<RewardWheelRewardData>& Slots() const;
    bool IsEligible(int index, bool hasFreeCell) const;

    std::shared_ptr<RewardResults> Grant(const RewardData& reward, GridVector cell);  // null if it cannot be given
    std::shared_ptr<RewardResults> GrantWorker(const RewardWorker& reward, GridVector cell);
    std::shared_ptr<RewardResults> GrantGold(const RewardCurrencyInSeconds& reward);
    std::shared_ptr<RewardResults> GrantItems(const RewardConsumable& reward);

    Inject<CohortingService> _cohortingService;
    Inject<ICardInfo> _cardInfo;
    Inject<InventoryService> _inventoryService;
    Inject<InventoryLimitTestService> _inventoryLimits;
    Inject<ILevelInfoForWheel> _level;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<ITimeService> _timeService;
    const RewardWheelSettings& _settings;
    Saved<RewardWheelSaveData> _saveData;
    Rewards _forcedRewards;  // the newest last
    DebugRewardWheelEvent _debugOverride;
};
