#pragma once
#include <deque>
#include <optional>

#include "collections/api/IPetOutfits.h"
#include "collections/api/PetOutfitReward.h"
#include "collections/outfits/PetOutfitSettings.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResults.h"

class ActiveCampaign;
class ConfigService;
class GlobalElementRegister;
class IPlayerDataService;
class SystemUnlockingService;
struct CardUpgradedEvent;
struct MetaWumbleUpgradedEvent;
struct SelectNewOutfitEvent;

// One outfit as the player has it, or has yet to earn it. It ends with its level or mini-game: panels hold a Ref.
struct PetOutfitInstance : Living {
    PetOutfitInstance(const PetOufitGroupData& group, const PetOutfitData& data)
        : ID(data.name()), Data(data), GroupData(group) {}

    bool IsUnlocked() const { return bool(SaveData); }
    bool IsVisible() const { return IsUnlocked() || !Data.hideUntilUnlocked; }
    bool ShowBadging() const { return SaveData && SaveData->ShowBadging; }
    int GetLastSelectedIndex() const { return GroupSaveData ? GroupSaveData->LastSelectOutfit : 0; }  // in its group

    const std::string ID;
    const PetOutfitData& Data;
    const PetOufitGroupData& GroupData;
    Saved<PetOutfitGroupSave> GroupSaveData;  // none until an outfit of its group is owned
    Saved<PetOutfitSave> SaveData;            // none while it is locked
    bool IsSelected = false;                  // the pet wears it
};

// The pet's outfits: which the player owns, which is worn, and which are new. Upgrades of cards and Wumbles earn them,
// also before the player can see them. Levels and mini-games have one; what it keeps belongs to the account.
class PetOutfitsService : public Living, public IPetOutfits {
public:
    PetOutfitsService();

    bool Initialized() const { return _isInitialized; }  // from when the save is handed out
    const std::deque<PetOutfitInstance>& AllOutfits() const { return _outfits; }
    PetOutfitInstance* FindOutfit(std::string_view id);
    std::vector<PetOutfitInstance*> VariantsOf(const PetOufitGroupData& group);
    PetOutfitInstance* SelectedPetOutfit() const { return _selected; }
    int TotalOutfitsOwned() const { return _totalOutfitsOwned; }
    struct PetOutfitSaveData* PetOutfitSaveData() const { return _saveData.get(); }
    const struct PetOutfitSettings& PetOutfitSettings() const;
    const std::optional<PetOutfitRewardResults>& OutfitRewarded() const { return _outfitRewarded; }

    std::vector<PetOutfitInfo> DescribeOutfits() const override;
    PetOutfitInfo DescribeSelectedOutfit() const override;
    bool HasOutfitRewarded() const override;
    void ClearOutfitRewarded() override { _outfitRewarded.reset(); }

private:
    void InitPetOutfits();
    void PreLoadAssets() const;
    void AttachRecords(PetOutfitInstance& outfit) const;
    void GrantNewOutfit(PetOutfitInstance& outfit);
    void Earn(PetOutfitInstance& outfit, int level, std::string source, Json parameters);
    void SelectOutfit(PetOutfitInstance& outfit);
    void SetOutfit(const SelectNewOutfitEvent& request);
    void UpdateOutfitsOwned();
    void OnCardUpgraded(const CardUpgradedEvent& upgrade);
    void OnMetaWumbleUpgraded(const MetaWumbleUpgradedEvent& upgrade);

    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<GlobalElementRegister> _elements;
    Inject<SystemUnlockingService> _systemUnlockingService;
    std::deque<PetOutfitInstance> _outfits;  // in the order of the settings
    PetOutfitInstance* _selected = nullptr;
    Saved<struct PetOutfitSaveData> _saveData;
    std::optional<PetOutfitRewardResults> _outfitRewarded;
    int _totalOutfitsOwned = 0;
    bool _isInitialized = false;
};
