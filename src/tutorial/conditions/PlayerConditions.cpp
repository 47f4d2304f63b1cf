// Tutorial conditions about the player's progress, the shop, lucky wheel, boosts, cards, items and pet outfits.
#include <algorithm>

#include "ads/boosts/IncomeBoostsService.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "level/api/LevelMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/inventory/InventoryLimitTestService.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/wheel/RewardWheelService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/FTUECondition.h"

namespace {
ENUM(StageCheckType, GreaterThanOrEqualTo, GreaterThan, EqualTo, LessThanOrEqualTo, LessThan)

// Checks the player's level in the main campaign (counted from 1), even during an event. If `_stageOfSystem` is set,
// checks whether that feature is unlocked instead.
class FTUECondition_IsMeetingStageRequirements : public CheckedOn<CheckFTUEEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        if (_stageOfSystem) return _unlocks->CheckIsUnlocked(*_stageOfSystem);
        switch (_stageCheckType) {
            case StageCheckType::GreaterThanOrEqualTo: return Stage() >= _stageTriggerValue;
            case StageCheckType::GreaterThan: return Stage() > _stageTriggerValue;
            case StageCheckType::LessThanOrEqualTo: return Stage() <= _stageTriggerValue;
            case StageCheckType::LessThan: return Stage() < _stageTriggerValue;
            default: return Stage() == _stageTriggerValue;
        }
    }
    std::string Failure() override {
        if (_stageOfSystem) return format("Failed: {} is not unlocked", enumName(*_stageOfSystem));
        const auto fault = [this] {
            switch (_stageCheckType) {
                case StageCheckType::GreaterThanOrEqualTo: return "not equal and below";
                case StageCheckType::GreaterThan: return "below";
                case StageCheckType::LessThanOrEqualTo: return "not equal and above";
                case StageCheckType::LessThan: return "above";
                default: return "not equal to";
            }
        };
        return format("Failed: Current level is {} the required level: Current - {} Required - {}", fault(), Stage(),
                      _stageTriggerValue);
    }

    StageCheckType _stageCheckType = StageCheckType::GreaterThanOrEqualTo;
    int _stageTriggerValue = 0;
    std::optional<SystemUnlockingTypes> _stageOfSystem;  // the feature that must be unlocked; replaces the level check

private:
    int Stage() const { return _campaignProgress->CurrentMainLevelIndex() + 1; }

    InjectFromLevel<CampaignProgress> _campaignProgress;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};

// The base class of conditions that are met when a feature is unlocked and has something for the player.
template <class Checked>
class SomethingWaits : public Checked {
protected:
    SomethingWaits(SystemUnlockingTypes system, const char* name, const char* nothing)
        : _system(system), _name(name), _nothing(nothing) {}

    virtual bool Waits() const = 0;
    bool HaveConditionsBeenMet() override { return _unlocks->CheckIsUnlocked(_system) && Waits(); }
    std::string Failure() override {
        return _unlocks->CheckIsUnlocked(_system) ? format("Failed: {}", _nothing)
                                                  : format("Failed: {} is not unlocked", _name);
    }

private:
    SystemUnlockingTypes _system;
    const char *_name, *_nothing;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};

struct FTUECondition_CanClaimFreeChest : SomethingWaits<CheckedPerTick<>> {
    FTUECondition_CanClaimFreeChest()
        : SomethingWaits(SystemUnlockingTypes::Store, "Store", "No Free Chest Available") {}
    bool Waits() const override { return _freeChests->GetFreeChestAmount() > 0; }

    InjectFromLevel<FreeChestFactory> _freeChests;
};

struct FTUECondition_CanClaimFreeGems : SomethingWaits<CheckedPerTick<>> {
    FTUECondition_CanClaimFreeGems() : SomethingWaits(SystemUnlockingTypes::Store, "Store", "No Free Gems Available") {}
    bool Waits() const override {
        return _store->GetStoredFreeGemsAmount() > 0 || (_includeAdGems && _store->GetStoredAdFreeGemsAmount() > 0);
    }

    bool _includeAdGems = false;
    InjectFromLevel<StoreService> _store;
};

struct FTUECondition_CanSpinLuckyWheel : SomethingWaits<CheckedPerTick<>> {
    FTUECondition_CanSpinLuckyWheel()
        : SomethingWaits(SystemUnlockingTypes::RewardWheel, "Lucky Wheel", "No Lucky Wheel Available") {}
    bool Waits() const override { return _wheel->GetStoredSpinAmount() > 0; }

    InjectFromLevel<RewardWheelService> _wheel;
};

// Not met while an income boost is active. Players who have removed ads have a permanent boost, so this condition is
// never met for them.
struct FTUECondition_CanBoostIncome : SomethingWaits<CheckedPerTick<>> {
    FTUECondition_CanBoostIncome()
        : SomethingWaits(SystemUnlockingTypes::AdWatch_IncomeBoost, "Income Boost", "The income is boosted") {}
    bool Waits() const override { return !_boosts->IsBoostActive(); }

    InjectFromLevel<IncomeBoostsService> _boosts;
};

struct FTUECondition_CanUpgradeAnyCard : SomethingWaits<CheckedOn<CurrencyUpdatedEvent>> {
    FTUECondition_CanUpgradeAnyCard()
        : SomethingWaits(SystemUnlockingTypes::CardsScreen, "Cards Screen", "No available cards to upgrade") {}
    bool Waits() const override { return std::ranges::any_of(_cards->GetAllCards(), &CardInstance::CanUpgrade); }

    InjectFromLevel<CardService> _cards;
};

class FTUECondition_HasReachedConsumableLimit : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        return std::ranges::any_of(_catalog->Catalog().Variants(), [this](const BaseItemVariant* item) {
            const bool counts = _targetArchetype == ItemArchetype::None || item->Archetype() == _targetArchetype;
            return counts && _limits->WouldPassLimit(item->Id, 0);
        });
    }
    std::string Failure() override {
        return format("Failed: '{}' has not reached the limit",
                      _targetArchetype == ItemArchetype::None ? "Any Consumable" : enumName(_targetArchetype));
    }

    ItemArchetype _targetArchetype = ItemArchetype::None;  // None: any item
    InjectFromLevel<InventoryLimitTestService> _limits;
    InjectFromLevel<IActiveCatalogProvider> _catalog;
};

class FTUECondition_HasMoreThanOneOutfitUnlocked
    : public CheckedOn<CheckFTUEEvent, LevelLoadedEvent, CurrencyUpdatedEvent> {
protected:
    bool HaveConditionsBeenMet() override { return _outfits->Initialized() && _outfits->TotalOutfitsOwned() > 1; }
    std::string Failure() override { return "Failed: Requires at least 2 or more pet outfit unlocked"; }

    InjectFromLevel<PetOutfitsService> _outfits;
};

// Met when a pet outfit has been unlocked since the player last opened the wardrobe or changed the pet's outfit.
class FTUECondition_HasNewOutfit : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        return _outfits->Initialized() && _outfits->PetOutfitSaveData()->ShowBadging;
    }
    std::string Failure() override { return "Failed: Requires a pet outfit that is new"; }

    InjectFromLevel<PetOutfitsService> _outfits;
};
}  // namespace

CONTENT(FTUECondition_IsMeetingStageRequirements, _stageCheckType, _stageTriggerValue, _stageOfSystem)
CONTENT(FTUECondition_CanClaimFreeChest)
CONTENT(FTUECondition_CanClaimFreeGems, _includeAdGems)
CONTENT(FTUECondition_CanSpinLuckyWheel)
CONTENT(FTUECondition_CanBoostIncome)
CONTENT(FTUECondition_CanUpgradeAnyCard)
CONTENT(FTUECondition_HasReachedConsumableLimit, _targetArchetype)
CONTENT(FTUECondition_HasMoreThanOneOutfitUnlocked)
CONTENT(FTUECondition_HasNewOutfit)
