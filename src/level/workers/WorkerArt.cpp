#include "ads/api/IVizeDozidService.h"
#include "engine/animation/animator.h"
#include "engine/animation/motions.h"
#include "engine/particles/particle_system.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerFactoryBase.h"
#include "level/workers/WorkerModelBase.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/dress/AccessoryManager.h"
#include "presentation/effects/dress/MaterialSwapperManager.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/visuals/CharacterVisuals.h"

// How a worker gets the looks of its level.

// The level may rise while the looks of the one before are still being loaded. Only the last one counts.
void WorkerModelBase::RefreshLevel(int levelIndex, bool levelUp) {
    RefreshLevelBadge(levelIndex);
    _artLoad.cancel();
    _artLoad = LoadInstanceArt(levelIndex, levelUp);
}

Task<const CharacterVisualElement*> WorkerModelBase::GetOverrideCharacterVisuals() { co_return nullptr; }

void WorkerModelBase::ReturnAllCharacterAssets() {
    _artLoad.cancel();
    _eggHatchingSequence.cancel();
    if (sleepingParticle) sleepingParticle->Kill();
    for (const auto& effect : {eatingParticle, nonObstacleEatingParticle}) {
        if (effect) effect->DestroyDynamicParticle();
    }
    for (Ref<DynamicMonoManager>* egg : {&_eggVisual, &_eggRevealParticle}) {
        AddressableFactory::ReturnPooledAsset(egg->get(), true);
        *egg = {};
    }
    _shownWork.reset();
    MovableMarkerModelBase::ReturnAllCharacterAssets();
}

static Task<DynamicMonoManager*> load(const AssetReference& reference, Scope& scope, SceneObject* parent) {
    return AddressableFactory::AsyncLoadAsset(reference.Address, scope, parent, parent->position());
}

Task<> WorkerModelBase::LoadInstanceArt(int level, bool levelUp) {
    const bool firstSpawn = !_currentInstanceVisuals;
    ReturnAllCharacterAssets();
    const CharacterVisualElement* look = co_await GetOverrideCharacterVisuals();
    const CharacterVisualsScriptableBase* visuals = WorkerFactory().CharacterVisuals();
    if (!look && visuals)
        look = visuals->TryGetCharacterElementAtLevel(std::min(level, visuals->GetMaxCharacterLevel() - 1));
    if (!look || !look->CharacterModel.RuntimeKeyIsValid() || !artTransform) co_return;

    const bool vizeDozid = _vizeDozidService->VizeDozidActive();
    _currentInstanceVisuals = co_await load(look->CharacterModel, *_scope, artTransform.get());
    if (!_currentInstanceVisuals) co_return;
    SceneObject& art = _currentInstanceVisuals->object();
    art.setLocalScale({1, 1, 1});
    LoadAccessories(*look, vizeDozid, firstSpawn);
    art.setActive(false);
    co_await LoadParticles(*look, vizeDozid);

    std::vector<const Material*> materials;
    for (const AssetReferenceMaterial& reference : look->Materials()) {
        if (!reference.address().empty())
            materials.push_back(co_await AddressableFactory::AsyncLoadMaterialAsset(reference));
    }
    if (auto* swapper = _currentInstanceVisuals->GetReference<MaterialSwapperManager>())
        swapper->SetMaterials(materials);

    if (levelUp && look->UseEggTransition) {
        co_await LoadEgg(*look);
        _eggHatchingSequence = HatchEgg();
    } else if (levelUp) {
        PlayNormalLevelUp();
    } else {
        ShowArt(*_currentInstanceVisuals);
    }
}

void WorkerModelBase::LoadAccessories(const CharacterVisualElement& look, bool vizeDozid, bool firstSpawn) {
    auto* accessories = _currentInstanceVisuals->GetReference<AccessoryManager>();
    if (!accessories) return;
    const CharacterVisualsScriptableBase* visuals = WorkerFactory().CharacterVisuals();
    if (!vizeDozid || !visuals) return run(accessories->LoadAccessories(look.AllAccessories));
    const std::vector<AccessoryElement>& worn = visuals->VizeDozidAccessories;
    SceneObject* bone = nullptr;
    if (!firstSpawn && !worn.empty() && visuals->VizeDozidAccessorySpawnedParticle.RuntimeKeyIsValid() &&
        accessories->TryGetParentBone(worn[0].BoneToAttach, bone)) {
        run(AddressablePFXFactory::AsyncPlayPfxAsset(visuals->VizeDozidAccessorySpawnedParticle, *_scope,
                                                     bone->position()));
    }
    run(accessories->LoadAccessories(worn));
}

Task<> WorkerModelBase::LoadParticles(CharacterVisualElement look, bool vizeDozid) {
    const CharacterVisualsScriptableBase* visuals = WorkerFactory().CharacterVisuals();
    const struct {
        Ref<ParticleTrigger> place;
        AssetReference effect;
    } effects[] = {
        {revealsParticle, vizeDozid && visuals ? visuals->VizeDozidModel.RevealParticle : look.RevealParticle},
        {mergingParticle, look.MergeParticle},
        {eatingParticle, look.NormalHitParticle},
        {nonObstacleEatingParticle, look.NonObstacleHitParticle}};
    for (const auto& each : effects) {
        if (!each.place || !each.effect.RuntimeKeyIsValid()) continue;
        DynamicMonoManager* effect = co_await load(each.effect, *_scope, &each.place->object());
        if (each.place) each.place->SetDynamicParticle(effect);
    }
}

Task<> WorkerModelBase::LoadEgg(CharacterVisualElement look) {
    if (look.EggModel.RuntimeKeyIsValid()) _eggVisual = co_await load(look.EggModel, *_scope, artTransform.get());
    if (_eggVisual) _eggVisual->object().setActive(false);
    if (look.EggSpawnParticle.RuntimeKeyIsValid())
        _eggRevealParticle = co_await load(look.EggSpawnParticle, *_scope, artTransform.get());
    auto* swapper = _eggVisual ? _eggVisual->GetReference<MaterialSwapperManager>() : nullptr;
    if (swapper && !look.EggMaterial.address().empty())
        swapper->SetMaterials({co_await AddressableFactory::AsyncLoadMaterialAsset(look.EggMaterial)});
}

// The egg rocks and cracks for as long as its animation takes.
Task<> WorkerModelBase::HatchEgg() {
    publish(EggEvolutionStartedEvent());
    if (_eggRevealParticle) {
        if (auto* effect = _eggRevealParticle->GetReference<ParticleSystem>()) effect->play();
        co_await seconds(0.2);
    }
    if (_eggVisual) {
        _eggVisual->object().setActive(true);
        if (auto* animator = _eggVisual->GetReference<Animator>()) co_await endOf(*animator, "Hatch");
    }
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    if (_eggVisual) _eggVisual->object().setActive(false);
    PlayNormalLevelUp();
}
