#pragma once
#include <deque>
#include <optional>

#include "collections/api/IMetaWumbleBadges.h"
#include "collections/api/IMetaWumbleInfo.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;
class IPlayerDataService;
class PlayerCurrencies;
class SystemUnlockingService;
struct GrantMetaWumbleEvent;
struct LTEStateUpdatedEvent;
struct UpgradeMetaWumbleEvent;

// The Wumbles of one campaign, and their save data.
struct MetaWumbleCampaignDataInstance {
    std::string CampaignID;
    Saved<struct AllMetaWumbleSaveData> AllMetaWumbleSaveData;
    const struct MetaWumbleSettings& MetaWumbleSettings;
    std::vector<std::unique_ptr<MetaWumbleInstance>> AllMetaWumbleInstances;  // in the order of the settings

    MetaWumbleInstance* Find(ElementId id) const;
};

// A campaign's Wumbles, grouped by state. Each list is in the collection's display order.
struct MetaWumblesByState {
    std::vector<MetaWumbleInstance*> Found, NotFound, Locked;
};

// Manages the collection of magic Wumbles: keeps track of their levels and copies, and grants and upgrades them. Each
// level and mini-game has its own instance. ActiveMetaWumbleSpawner brings the active Wumbles into a level.
//
// The service knows the Wumbles of the main campaign and, during an event, those of the event. An empty campaign ID
// means the current campaign.
class MetaWumbleService : public LivingObject, public IMetaWumbleInfo, public IMetaWumbleBadges {
public:
    MetaWumbleService();

    // Raised when new copies activate a Wumble, if Wumbles are unlocked.
    Event<MetaWumbleInstance&> OnActivated;
    Event<MetaWumbleInstance&, int> OnAbilityUnlocked;  // raised by an upgrade, with the ability's index

    // These functions log an error and return null if the Wumble or campaign is unknown.

    MetaWumbleInstance* GetWumbleInstance(ElementId id, std::string_view campaign = "") const;
    MetaWumbleInstance* GetWumbleInstanceAt(int index) const;  // by index in the settings
    const MetaWumbleCampaignDataInstance* GetCampaignData(std::string_view campaign = "") const;

    std::vector<MetaWumbleInstance*> GetAllWumbleInstances(std::string_view campaign = "") const;
    MetaWumblesByState GetAllSortedWumbles(std::string_view campaign = "") const;
    std::vector<MetaWumbleInstance*> GetNewWumbles() const;
    std::vector<MetaWumbleInstance*> GetUpgradableWumbles() const;
    int GetTotalOwnedWumbles(std::string_view campaign = "") const;
    int GetTotalAvailableWumbles(std::string_view campaign = "") const;
    // Returns the first Wumble that this level of the campaign unlocks. `level` counts from 1.
    std::optional<ElementId> TryGetWumbleUnlockedAt(int level) const;

    void RefreshLastSeenNewWumbles(std::string_view campaign = "");
    void TryBackFillData();  // grants a one-time gift for levels that were played before Wumbles were added

    std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes rarity,
                                                                std::string_view campaign) const override;
    bool CanGetNewWumblesFromNextLevel() const override;
    bool CanReachLevel(int index, int level) const override;
    std::optional<MetaWumbleHolding> TryGetHolding(ElementId id, std::string_view campaign) const override;
    int GetTotalUpgradeCostMetaWumbles(ElementId id, int desiredLevel) const override;
    int CountUpgradableWumbles() const override { return int(GetUpgradableWumbles().size()); }
    bool ShouldShowNewWumbleHUDBadge(std::string_view campaign = "") const override;

private:
    void Load();
    void RegisterCampaign(const std::string& id, Saved<AllMetaWumbleSaveData> saveData);
    void PreLoadAssets() const;
    void OpenMagicChests() const;
    void Grant(const GrantMetaWumbleEvent& grant);
    bool GrantCopies(const MetaWumbleCopies& copies, std::string_view campaign);  // true for a Wumble's first copies
    void Upgrade(const UpgradeMetaWumbleEvent& request);
    void RaiseLevel(MetaWumbleInstance& wumble);
    void OnLTEStateUpdated(const LTEStateUpdatedEvent& update);

    const MetaWumbleCampaignDataInstance* FindCampaign(std::string_view campaign) const;

    Inject<Scope> _scope;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<SystemUnlockingService> _systemUnlockingService;
    std::deque<MetaWumbleCampaignDataInstance> _campaigns;
    std::string _lastEventId;
    LTEStates _lastEventState = LTEStates::NoMoreEvents;
};
