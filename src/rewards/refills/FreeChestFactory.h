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

// The shop's free chests, which refill with the clock and follow a fixed sequence. Each free chest that is claimed
// earns another one for a video, up to a limit. Every campaign has its own free chests; only levels have the service.
class FreeChestFactory : public LivingObject {
public:
    FreeChestFactory();

    ChestTypes GetNextChest() const;
    ChestParameters ChestToClaim() const;  // the next chest, as it would be opened now
    int GetFreeChestAmount() const;
    int GetAdChestAmount() const;
    float GetNextFreeChestInSeconds() const;  // returns 0 or less once the chest is due

    struct RareChest {
        ChestTypes chestType{};
        int distance = 0;  // how many chests come before the rare one
    };
    std::optional<RareChest> TryGetNextRareChestIndex() const;  // searches up to the end of the sequence

    // Gives the player the next chest. It counts as a free chest or, if there is none, as a chest for a video. With
    // `isForVideo`, the chests for a video are used first, so that a free chest that has come during the video is kept.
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
