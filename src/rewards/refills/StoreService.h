#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"
#include "engine/math/math.h"

class ActiveCampaign;
class ITimeService;
class RefillingAllowance;
class SystemUnlockingService;
struct ChestRewardOverrideSettings;
struct FreeGemsSettingsData;
struct StoreSaveData;

// The account's free gems, in two allowances: one is free, the other costs a video. It also remembers a chest that the
// tutorial gives away. Only levels have this service.
class StoreService : public LivingObject {
public:
    static constexpr const char* ClaimSource = "ClaimFreeGemsPopup";  // the source's name in analytics

    StoreService();

    // Takes gems from the free allowance or, if it is empty, from the one for videos. With `isForVideo`, the one for
    // videos comes first, so that free gems that have come during the video are kept.
    void ClaimFreeGems(Vec3 screenPosition, bool useFlyout, const std::string& analyticsClaimSource = "",
                       const Json& analyticsClaimSourceParameters = {}, bool isForVideo = false);
    int GetStoredFreeGemsAmount() const;
    int GetStoredAdFreeGemsAmount() const;
    float GetNextFreeGemsInSeconds() const;  // returns 0 or less once the gems are due
    float GetNextAdFreeGemsInSeconds() const;
    // While gems can be claimed already, returns the time until the free allowance gets its next gems. Otherwise
    // returns the time until either of them gets some.
    float GetNextAvailableFreeGemsInSeconds() const;
    std::string GetNextAvailableFreeGemsTimer() const;  // "5h 12m"

    // These functions are about the gifted chest, which has fixed `contents`. In the shop of the main campaign it costs
    // nothing until it is opened.

    void GiveChest(const Asset<ChestRewardOverrideSettings>& contents);
    Asset<ChestRewardOverrideSettings> GiftedChest() const;
    void TakeGiftedChest();

private:
    RefillingAllowance FreeGems() const;
    RefillingAllowance AdGems() const;
    void Tick();

    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<ActiveCampaign> _activeCampaign;
    const FreeGemsSettingsData& _freeGems;
    Saved<StoreSaveData> _saveData;
};
