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

// The prize of a spin, which has already been granted, and the slot at which the wheel must stop.
struct WheelSpinResult {
    std::shared_ptr<const RewardResults> Results;  // never null
    int SlotIndex = 0;
};

// Manages the reward wheel's free spins and ad spins, and picks and grants their prizes.
class RewardWheelService : public LivingObject {
public:
    using Rewards = std::vector<std::shared_ptr<const RewardData>>;
    RewardWheelService();

    // Spends a stored spin, grants its prize and returns it. If no spin is stored or no prize can be granted, returns
    // nothing and spends no spin. The currency bar does not include won gold until the caller releases it.
    std::optional<WheelSpinResult> TryClaimRewardWheel();
    std::optional<WheelSpinResult> TryClaimAdRewardWheel();  // call this once the video has been watched

    int GetStoredSpinAmount() const;
    int GetStoredAdSpinAmount() const;
    float GetNextRewardSpinInSeconds() const;  // returns 0 or less once the spin is due
    float GetNextAdRewardSpinInSeconds() const;
    const RewardWheelSettings& Settings() const { return _settings; }

    // These functions return the rewards on the wheel, and what they would currently pay.
    Rewards GetDisplayRewardData() const;
    double GoldOf(const RewardCurrencyInSeconds& reward) const;
    int LevelIndexOf(const RewardWorker& reward) const;  // ignores the reward's UseCatchupRule

    // These functions are for the tutorial. Every spin grants the most recently pushed reward until it is popped.
    void PushForcedReward(std::shared_ptr<const RewardData> reward);
    bool PopForcedReward();
    void ResetFreeRewardSpin();  // makes the next free spin due immediately if none is stored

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

    std::shared_ptr<RewardResults> Grant(const RewardData& reward, GridVector cell);  // null if it cannot be granted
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
    Rewards _forcedRewards;  // a stack, with the newest reward last
    DebugRewardWheelEvent _debugOverride;
};
