#pragma once
#include <optional>

#include "core/save/data/Record.h"
#include "core/types/RewardTypes.h"
#include "engine/base/scope.h"

class GetSaveDataEvent;
class ITimeService;
class PlayerLevels;
class RefillStore;
class SystemUnlockingService;
struct ChestToOpen;
struct FreeChestSaveData;
struct FreeChestSettings;

// The shop's free chests, which refill with the clock and follow a fixed sequence. Each that is claimed earns one more
// for a video. Every campaign has its own; only levels have the service.
class FreeChestFactory : public Living {
public:
    FreeChestFactory();

    ChestTypes GetNextChest() const;
    ChestToOpen ChestToClaim() const;  // the same, as it would be opened now
    int GetFreeChestAmount() const;
    int GetAdChestAmount() const;
    float GetNextFreeChestInSeconds() const;  // below 0 once it is due

    struct RareChest {
        ChestTypes chestType{};
        int distance = 0;  // chests before it
    };
    std::optional<RareChest> TryGetNextRareChestIndex() const;  // up to the end of the sequence

    // A free one first, else one for a video. After a video it is the other way round: a free one may have come
    // meanwhile, and stays.
    void ClaimFreeChestReward(const Json& claimSourceParams = {}, bool isForVideo = false);
    void GiveFreeChest();  // ahead of its time

private:
    RefillStore Store() const;
    void TakeSaveData(const GetSaveDataEvent& sections);
    void Tick();

    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<PlayerLevels> _playerLevels;
    const FreeChestSettings& _settings;
    Saved<FreeChestSaveData> _saveData;
};
