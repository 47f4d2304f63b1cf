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
class CardService;
class ConfigService;
class GlobalElementRegister;
class IPlayerDataService;
class SystemUnlockingService;
struct CardUpgradedEvent;
struct MetaWumbleUpgradedEvent;
struct SelectNewOutfitEvent;

// One outfit, owned or still locked. It is destroyed with its level or mini-game, so panels must hold a Ref to it.
struct PetOutfitInstance : LivingObject {
    PetOutfitInstance(const PetOufitGroupData& group, const PetOutfitData& data)
        : ID(data.name()), Data(data), GroupData(group) {}

    bool IsUnlocked() const { return bool(SaveData); }
    bool IsVisible() const { return IsUnlocked() || !Data.hideUntilUnlocked; }
    bool ShowBadging() const { return SaveData && SaveData->ShowBadging; }
    // Returns the index, within the group, of the outfit that was selected most recently.
    int GetLastSelectedIndex() const { return GroupSaveData ? GroupSaveData->LastSelectOutfit : 0; }

    const std::string ID;
    const PetOutfitData& Data;
    const PetOufitGroupData& GroupData;
    Saved<PetOutfitGroupSave> GroupSaveData;  // empty until the player owns an outfit of the group
    Saved<PetOutfitSave> SaveData;            // empty while the outfit is locked
    bool IsSelected = false;                  // whether the pet wears the outfit
};

// Manages the pet's outfits: which ones the player owns, which is worn and which are new. Card and Wumble upgrades earn
// outfits even while the wardrobe is locked. Each level and mini-game has its own instance, but the data is saved for
// the whole account.
class PetOutfitsService : public LivingObject, public IPetOutfits {
public:
    PetOutfitsService();

    bool Initialized() const { return _isInitialized; }  // true once the save is loaded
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
    Inject<CardService> _cardService;
    std::deque<PetOutfitInstance> _outfits;  // in the order of the settings
    PetOutfitInstance* _selected = nullptr;
    Saved<struct PetOutfitSaveData> _saveData;
    std::optional<PetOutfitRewardResults> _outfitRewarded;
    int _totalOutfitsOwned = 0;
    bool _isInitialized = false;
};
