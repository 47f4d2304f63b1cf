#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"
#include "engine/math/math.h"

class ActiveCampaign;
class ITimeService;
class RefillStore;
class SystemUnlockingService;
struct ChestRewardOverrideSettings;
struct FreeGemsSettingsData;
struct StoreSaveData;

// The account's free gems, of which one store is claimed as it is and one for a video. It remembers a chest that the
// tutorial gives away. Only levels have one.
class StoreService : public Living {
public:
    static constexpr const char* ClaimSource = "ClaimFreeGemsPopup";  // as analytics know it

    StoreService();

    // From the free store first, else from that for videos. After a video it is the other way round: free ones may have
    // come meanwhile, and stay.
    void ClaimFreeGems(Vec3 screenPosition, bool useFlyout, const std::string& analyticsClaimSource = "",
                       const Json& analyticsClaimSourceParameters = {}, bool isForVideo = false);
    int GetStoredFreeGemsAmount() const;
    int GetStoredAdFreeGemsAmount() const;
    float GetNextFreeGemsInSeconds() const;  // below 0 once they are due
    float GetNextAdFreeGemsInSeconds() const;
    float GetNextAvailableFreeGemsInSeconds() const;    // of the kind that the player can have next
    std::string GetNextAvailableFreeGemsTimer() const;  // "5h 12m"

    // A chest with these contents costs nothing in the shop of the main game, until it is opened.
    void GiveChest(const Asset<ChestRewardOverrideSettings>& contents);
    Asset<ChestRewardOverrideSettings> GiftedChest() const;
    void TakeGiftedChest();

private:
    RefillStore FreeGems() const;
    RefillStore AdGems() const;
    void Tick();

    Inject<ITimeService> _timeService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<ActiveCampaign> _activeCampaign;
    const FreeGemsSettingsData& _freeGems;
    Saved<StoreSaveData> _saveData;
};
