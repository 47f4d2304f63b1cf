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

// Manages the account's free gems, in two allowances: one is free, the other requires watching an ad. Also stores a
// chest that the tutorial gives the player. Only levels have this service.
class StoreService : public LivingObject {
public:
    static constexpr const char* ClaimSource = "ClaimFreeGemsPopup";  // the source's name in analytics

    StoreService();

    // Claims gems from the free allowance or, if it is empty, from the ad allowance. With `isForVideo`, tries the ad
    // allowance first, so that free gems that became available during the ad are kept.
    void ClaimFreeGems(Vec3 screenPosition, bool useFlyout, const std::string& analyticsClaimSource = "",
                       const Json& analyticsClaimSourceParameters = {}, bool isForVideo = false);
    int GetStoredFreeGemsAmount() const;
    int GetStoredAdFreeGemsAmount() const;
    float GetNextFreeGemsInSeconds() const;  // returns 0 or less once the gems are due
    float GetNextAdFreeGemsInSeconds() const;
    // Returns the time until the next gems become available. If some can already be claimed, only looks at the free
    // allowance, not at the one for ads.
    float GetNextAvailableFreeGemsInSeconds() const;
    std::string GetNextAvailableFreeGemsTimer() const;  // "5h 12m"

    // These functions are about the gifted chest, which has fixed `contents`. The player can take it from the main
    // campaign's shop once, for free.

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
