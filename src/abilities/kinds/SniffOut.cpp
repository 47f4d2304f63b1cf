// Sniff Out: when a bonus box arrives, there is a chance that a second one follows.

#include "abilities/displays/VisualisationHandlers.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "level/api/BoxMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/launcher/SpawnerController.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/effects/particles/ParticleTrigger.h"

namespace {
struct SniffOutAbility : BaseAbility {
    ValuesPerLevel TriggerChancePerLevel;
    bool IgnoreSpawnLimit = true;  // whether the second box can exceed the level's worker limit

    std::string GetScalableDisplayValue(int level) const override {
        return PercentageAtLevel(TriggerChancePerLevel, level);
    }
};

struct SniffOutAbilityResult : PositionalAbilityResult {
    GridVector SpawnPos;
    std::optional<int> BoxId;  // ID of the second box, once it has spawned
    FIELDS(SpawnPos)

    Json GetAbilityData() const override { return toJson(*this); }
};

class SniffOutProcessor : public TypedAbilityProcessor<SniffOutAbility, SniffOutAbilityResult, BoxSpawnedEvent> {
    bool CanActivateOn(const BoxSpawnedEvent& box, int) override {
        return box.RewardBoxType == RewardBoxTypes::BonusBox && !box.AbilitySpawned && FreeCell();
    }
    bool DoesTick(int level) override { return RollChance(_abilityData->TriggerChancePerLevel, level); }

    std::shared_ptr<SniffOutAbilityResult> Gather(const BoxSpawnedEvent&, int) override {
        const auto result = std::make_shared<SniffOutAbilityResult>();
        result->SpawnPos = *FreeCell();
        result->WorldPosition = result->SpawnPos.ToVec3XZ();
        _launcher->SetLock(_abilityData->Id, true);
        return result;
    }

    // Spawns the second box. Uses another cell if the chosen one is no longer free.
    void Resolve(SniffOutAbilityResult& result) override {
        _launcher->SetLock(_abilityData->Id, false);
        const std::optional<GridVector> cell =
            _gridState->CheckSpawnPosition(result.SpawnPos) ? result.SpawnPos : FreeCell();
        if (!cell) return;
        result.SpawnPos = *cell;
        auto noteBox = [&](const BoxSpawnedEvent& box) { result.BoxId = result.BoxId.value_or(box.Id); };
        const MessageListener<BoxSpawnedEvent, decltype(noteBox)> listening(noteBox);
        publish(SpawnBoxEvent{.Pos = *cell,
                              .RewardType = RewardTypes::Bonus,
                              .RewardBoxType = RewardBoxTypes::BonusBox,
                              .AbilitySpawned = true});
    }

    std::optional<GridVector> FreeCell() const { return _launcher->CanSpawnBox(_abilityData->IgnoreSpawnLimit); }

    Inject<SpawnerController> _launcher;
    Inject<IGridStateInfoProvider> _gridState;
};

struct SniffOutPfxSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference LaunchParticles;  // effect that follows the second box in flight
    AssetReference ImpactParticles;  // landing effect of the second box, instead of the default one

    void PreLoad() override {
        if (!_preLoadPfx) return;
        AddressableFactory::PreLoadAsset(LaunchParticles);
        AddressableFactory::PreLoadAsset(ImpactParticles);
    }
};

class SniffOutPfxHandler : public IVisualisationPfxHandler {
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::Low; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<SniffOutAbilityResult>();
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool) override {
        display.Result->AddResolver(callback(&SniffOutPfxHandler::AdornBox));
        co_return;
    }

    void AdornBox(AbilityResult& resolved) {
        const std::optional<int> id = static_cast<SniffOutAbilityResult&>(resolved).BoxId;
        const BoxInstance* box = id ? _boxFactory->TryGetBoxById(*id) : nullptr;
        if (!box || !box->Model) return;
        SceneObject* model = &box->Model->object();
        run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.LaunchParticles, *_scope, model, {}, {}));
        ParticleTrigger* impact = box->Model->Impact();
        if (!impact || !_settings.ImpactParticles.IsSet()) return;
        if (auto* effect = AddressableFactory::GetPooledAsset(_settings.ImpactParticles.Address, *_scope, model,
                                                              model->position()))
            impact->SetDynamicParticle(effect);
    }

    Inject<Scope> _scope;
    Inject<BoxFactory> _boxFactory;
    const SniffOutPfxSettings& _settings = SettingsOf<SniffOutPfxSettings>();
};
}  // namespace

CONTENT(SniffOutAbility, BASE(BaseAbility), TriggerChancePerLevel, IgnoreSpawnLimit)
CONTENT(SniffOutProcessor)
CONTENT(SniffOutPfxSettings, _preLoadPfx, LaunchParticles, ImpactParticles)
CONTENT(SniffOutPfxHandler)
