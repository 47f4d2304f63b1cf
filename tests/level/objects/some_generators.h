#pragma once
#include "ads/IncomeBoostsService.h"
#include "collections/SystemUnlockingService.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "level/objects/CheckPointStatService.h"
#include "level/objects/IncomeGeneratorFactory.h"
#include "level/objects/IncomeGeneratorInstance.h"
#include "level/objects/IncomeGeneratorSettings.h"
#include "rewards/CardService.h"
#include "rewards/TreatBoxService.h"

// The player of a test in which nobody owns anything.
struct NoPlayer : Living, IPlayerDataService {
    SaveData* GetSaveData() override { return nullptr; }
    Task<SaveData*> WaitForSaveData() override { co_return nullptr; }
    Task<> LoadLocalSaveFile() override { co_return; }
    Task<bool> SetNewOrGetSaveDataIfNull() override { co_return false; }
    void LoadLevelData() override {}
    void ResetSaveDataLock() override {}
    std::string GetPlayerId() override { return ""; }
    Task<> ClearData() override { co_return; }
    Task<> LocalClearData() override { co_return; }
    double GetCurrency(CurrencyTypes, bool) override { return 0; }
    bool CanAfford(CurrencyTypes, double) override { return false; }
    void Purchase(CurrencyTypes, double, Callback<>) override {}
    bool IsFreePurchaseModeActive() const override { return false; }
    bool SetLevelId(const std::string&, int) override { return false; }
    void StartNextLevelData(const std::string&) override {}
    void MarkCurrentLevelCompleted() override {}
    std::string CurrentMainLevelId() override { return ""; }
    int CurrentLevelIndex() const override { return 0; }
    int CurrentMainLevelIndex() const override { return 0; }
    const std::string& CurrentDisplayLevelName() const override { return name; }
    bool IsInLTE() const override { return false; }
    int CurrentRewardProgressionLevel() const override { return 0; }
    int CurrentRewardProgressionIncrementedLevel() const override { return 0; }
    int MainGameRewardProgressionLevel() override { return 0; }
    std::string name;
};

// A starter building and another one, for messages that are about them. They themselves hear none.
struct SomeGenerators {
    explicit SomeGenerators(Scope& parent) : scope("Level", &parent) {
        scope.get<ConfigService>().AddDynamicScriptables({allSettings}, ConfigService::DEFAULT_ID);
        scope.service<NoPlayer, IPlayerDataService>();
        scope.service<CheckPointStatService>();
        scope.service<IncomeBoostsService>();
        scope.service<SystemUnlockingService>();
        scope.service<TreatBoxService>();
        scope.service<CardService, ICardInfo>();
        scope.service<IncomeGeneratorFactory>();
        auto& factory = scope.get<IncomeGeneratorFactory>();
        factory.end();
        const Scope::Injecting here(scope);
        starter = std::make_unique<IncomeGeneratorInstance>(IncomeGeneratorGridObject(), settings, true, factory, nullptr);
        other = std::make_unique<IncomeGeneratorInstance>(IncomeGeneratorGridObject(), settings, false, factory, nullptr);
    }
    AllIncomeGeneratorSettings allSettings;
    IncomeGeneratorSettings settings;
    Scope scope;
    std::unique_ptr<IncomeGeneratorInstance> starter, other;
};
