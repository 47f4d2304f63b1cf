#pragma once
#include <optional>

#include "core/save/data/Record.h"
#include "core/types/RewardTypes.h"
#include "engine/base/scope.h"

class CampaignProgress;
class GetSaveDataEvent;
class ITimeService;
class RefillingAllowance;
class SystemUnlockingService;
struct ChestParameters;
struct FreeChestSaveData;
struct FreeChestSettings;

// Manages the shop's free chests, which refill over time and follow a fixed sequence. Each free chest that the player
// claims unlocks another one for watching an ad, up to a limit. Every campaign has its own free chests. Only levels
// have this service.
class FreeChestFactory : public LivingObject {
public:
    FreeChestFactory();

    ChestTypes GetNextChest() const;
    ChestParameters ChestToClaim() const;  // the parameters for opening the next chest now
    int GetFreeChestAmount() const;
    int GetAdChestAmount() const;
    float GetNextFreeChestInSeconds() const;  // returns 0 or less once the chest is due

    struct RareChest {
        ChestTypes chestType{};
        int distance = 0;  // how many chests come before the rare one
    };
    std::optional<RareChest> TryGetNextRareChestIndex() const;  // empty if the rest of the sequence has none

    // Grants the next chest. This uses up a free chest or, if there is none, an ad chest. With `isForVideo`, it uses up
    // an ad chest first, so that a free chest that became available during the ad is kept.
    void ClaimFreeChestReward(const Json& claimSourceParams = {}, bool isForVideo = false);
    void GiveFreeChest();  // adds a free chest at once

private:
    RefillingAllowance Allowance() const;
    void TakeSaveData(const GetSaveDataEvent& sections);
    void Tick();

    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<CampaignProgress> _campaignProgress;
    const FreeChestSettings& _settings;
    Saved<FreeChestSaveData> _saveData;
};
