// Tutorial steps that give the player what the lesson needs.
#include "ads/vizedozid/VizeDozidService.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "hud/api/HudPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/RewardData.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/wheel/RewardWheelService.h"
#include "tutorial/steps/GrantStep.h"
#include "tutorial/targets/InterfaceTargets.h"

namespace {
class FTUEStep_ForcedRewardWheelResult : public GrantStep {
    bool CanComeAgain() const override { return true; }  // the forced result is not saved

protected:
    void Give() override { _wheel->PushForcedReward(_reward.RewardData); }

    RewardHolder _reward;
    InjectFromLevel<RewardWheelService> _wheel;
};

class FTUEStep_GivePlayerConsumables : public GrantStep {
protected:
    void Give() override {
        const bool isGroupB = _configService->GetGlobalConfig<InventorySettings>().TestGroup == InventoryTestGroup::B;
        const RewardConsumable& grant = isGroupB ? _groupBGrant : _groupAGrant;
        if (grant.VariantId != ElementId() && !_inventory->GrantItems(grant.VariantId, grant.Count))
            logError("[FTUEStep_GivePlayerConsumables]");
    }

    RewardConsumable _groupAGrant, _groupBGrant;
    InjectFromLevel<ConfigService> _configService;
    InjectFromLevel<InventoryService> _inventory;
};

ENUM(CurrencyGrantType, DirectlyDefined, GrantCurrencyToUnlockNextWorker, GrantCurrencyToUnlockNextFactoryUpgrade,
     GrantCurrencyToUpgradeCard)
ENUM(FactoryTargetType, StarterBuilding, Factory01)

// Grants currency, usually for a purchase: the full price if `_paysAll` is set, otherwise the shortfall plus 1.
class FTUEStep_GivePlayerCurrency : public GrantStep {
protected:
    std::string GetFriendlyDisplayName() const override {
        return format("{} - Grant Currency ({})", FTUEStep::GetFriendlyDisplayName(), enumName(_currencyGrantType));
    }
    void Give() override {
        const auto [currency, wanted] = WhatIsWanted();
        const double balance = _paysAll ? 0 : _playerCurrencies->GetCurrency(currency);
        if (balance >= wanted) return;
        const double amount = _paysAll ? wanted : wanted - balance + 1;
        publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromFTUE,
                                         .ProductDetails = {.ProductRef = CurrencyAmounts(currency, amount)}});
        publish(GrantCurrencyEvent{.Type = currency, .Amount = amount});
    }

    CurrencyGrantType _currencyGrantType{};
    CurrencyTypes _currencyType{};
    double _amountToGrantDirectly = 1000;
    FactoryTargetType _factoryTarget{};
    bool _paysAll = false;

private:
    std::pair<CurrencyTypes, double> WhatIsWanted() const {
        using enum CurrencyGrantType;
        switch (_currencyGrantType) {
            case DirectlyDefined:
                return {_currencyType, _playerCurrencies->GetCurrency(_currencyType) + _amountToGrantDirectly};
            case GrantCurrencyToUnlockNextWorker: return {CurrencyTypes::Gold, _workers->GetNextWorkerCost()};
            case GrantCurrencyToUnlockNextFactoryUpgrade: return {CurrencyTypes::Gold, CostOfBuildingUpgrade()};
            case GrantCurrencyToUpgradeCard: return {CurrencyTypes::Elixir, CostOfCardUpgrade()};
        }
        throw Error("There is no kind of grant {}", _currencyGrantType);
    }
    double CostOfBuildingUpgrade() const {
        for (int i = 0; i < _buildings->TotalIncomeGenerators(); ++i) {
            const IncomeGeneratorInstance& building = (*_buildings)[i];
            if (building.IsStarterBuilding == (_factoryTarget == FactoryTargetType::StarterBuilding))
                return building.Upgrader.GetCostForUpgrades(1);
        }
        return 0;
    }
    double CostOfCardUpgrade() const {
        static constexpr double withoutACard = 100;
        auto* target = TargetsHandler.GetTargetOfType<FTUETarget_CardUI>();
        const CardUI* tile = target ? target->GetTargetComponent() : nullptr;
        return tile ? tile->Card()->GetNextUpgradeCostCurrency() : withoutACard;
    }

    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<IncomeGeneratorFactory> _buildings;
    InjectFromLevel<PlayerCurrencies> _playerCurrencies;
};

class FTUEStep_GivePlayerFreeChest : public GrantStep {
protected:
    void Give() override {
        if (_freeChests->GetFreeChestAmount() == 0) _freeChests->GiveFreeChest();
    }

    InjectFromLevel<FreeChestFactory> _freeChests;
};

class FTUEStep_UnlockGameFeature : public GrantStep {
protected:
    std::string GetFriendlyDisplayName() const override {
        return format("{} - Unlock Feature: {}", FTUEStep::GetFriendlyDisplayName(),
                      enumName(_selectedFeatureToUnlock));
    }
    void Give() override { publish(UnlockSystemEvent{_selectedFeatureToUnlock}); }
    void ForceResolveStep(bool) override { Give(); }

    SystemUnlockingTypes _selectedFeatureToUnlock{};
};

class FTUEStep_GivePlayerFreeVizeDozidPurchase : public GrantStep {
protected:
    void Give() override { _vizeDozidService->GiveFreeVisit(); }

    InjectFromLevel<VizeDozidService> _vizeDozidService;
};

class FTUEStep_GivePlayerMagicShards : public GrantStep {
protected:
    std::string GetFriendlyDisplayName() const override {
        return FTUEStep::GetFriendlyDisplayName() + " - Grant MetaWumble Shards ()";
    }
    void Give() override {
        publish(GrantMetaWumbleEvent{.AllMetaWumblesToGrant = {{_metaWumbleData->Id, _shardsToGrant}}});
    }

    Asset<MetaWumbleData> _metaWumbleData;
    int _shardsToGrant = 0;
};

// Makes a chest in the shop free once, and replaces its contents.
class FTUEStep_GrantFreeMagicChestFromStore : public GrantStep {
    bool CanComeAgain() const override { return true; }  // granting it twice still gives only one free chest

protected:
    void Give() override { _store->GiveChest(_chestRewardOverride); }

    Asset<ChestRewardOverrideSettings> _chestRewardOverride;
    InjectFromLevel<StoreService> _store;
};
}  // namespace

CONTENT(FTUEStep_ForcedRewardWheelResult, BASE(FTUEStep), _reward)
CONTENT(FTUEStep_GivePlayerConsumables, BASE(FTUEStep), _groupAGrant, _groupBGrant)
CONTENT(FTUEStep_GivePlayerCurrency, BASE(FTUEStep), _currencyGrantType, _currencyType, _amountToGrantDirectly,
        _factoryTarget, _paysAll)
CONTENT(FTUEStep_GivePlayerFreeChest, BASE(FTUEStep))
CONTENT(FTUEStep_UnlockGameFeature, BASE(FTUEStep), _selectedFeatureToUnlock)
CONTENT(FTUEStep_GivePlayerFreeVizeDozidPurchase, BASE(FTUEStep))
CONTENT(FTUEStep_GivePlayerMagicShards, BASE(FTUEStep), _metaWumbleData, _shardsToGrant)
CONTENT(FTUEStep_GrantFreeMagicChestFromStore, BASE(FTUEStep), _chestRewardOverride)
