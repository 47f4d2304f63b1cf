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

// The Wumbles of one campaign, with its section of the save.
struct MetaWumbleCampaignDataInstance {
    std::string CampaignID;
    Saved<struct AllMetaWumbleSaveData> AllMetaWumbleSaveData;
    const struct MetaWumbleSettings& MetaWumbleSettings;
    std::vector<std::unique_ptr<MetaWumbleInstance>> AllMetaWumbleInstances;  // in the order of the settings

    MetaWumbleInstance* Find(ElementId id) const;
};

// A campaign's Wumbles by their state, each list in the order in which the collection shows it.
struct MetaWumblesByState {
    std::vector<MetaWumbleInstance*> Found, NotFound, Locked;
};

// The collection of magic Wumbles: which the player has, at which level, and with how many copies. The service also
// grants and upgrades Wumbles. Each level and mini-game has such a service. What an active Wumble does in a level is up
// to ActiveMetaWumbleSpawner.
//
// The service knows the Wumbles of the main campaign and, while an event is played, those of the event. An empty
// campaign id means the campaign that is being played.
class MetaWumbleService : public LivingObject, public IMetaWumbleInfo, public IMetaWumbleBadges {
public:
    MetaWumbleService();

    Event<MetaWumbleInstance&> OnActivated;             // raised only while Wumbles are unlocked
    Event<MetaWumbleInstance&, int> OnAbilityUnlocked;  // raised by an upgrade, with the index of the ability

    // These return null, and log an error, for an unknown Wumble or campaign.
    MetaWumbleInstance* GetWumbleInstance(ElementId id, std::string_view campaign = "") const;
    MetaWumbleInstance* GetWumbleInstanceAt(int index) const;  // by its place in the settings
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
    void TryBackFillData();  // grants, once, the gift for levels played before the game had Wumbles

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
