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

// The part of WorkerModelBase that loads the visuals for a worker's level: model, accessories, particles and egg.

void WorkerModelBase::RefreshLevel(int levelIndex, bool levelUp) {
    RefreshLevelBadge(levelIndex);
    LoadInstanceArt(levelIndex, levelUp);
}

void WorkerModelBase::ReturnAllCharacterAssets() {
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

void WorkerModelBase::LoadInstanceArt(int level, bool levelUp) {
    const bool firstSpawn = !_currentInstanceVisuals;
    ReturnAllCharacterAssets();
    const CharacterVisualElement* look = GetOverrideCharacterVisuals();
    const CharacterVisualsScriptableBase* visuals = WorkerFactory().CharacterVisuals();
    if (!look && visuals)
        look = visuals->TryGetCharacterElementAtLevel(std::min(level, visuals->GetMaxCharacterLevel() - 1));
    if (!look || !artTransform) return;

    const bool vizeDozid = _vizeDozidService->VizeDozidActive();
    _currentInstanceVisuals = AddressableFactory::AttachPooledAsset(look->CharacterModel.Address, *artTransform);
    if (!_currentInstanceVisuals) return;
    SceneObject& art = _currentInstanceVisuals->object();
    art.setLocalScale({1, 1, 1});
    LoadAccessories(*look, vizeDozid, firstSpawn);
    art.setActive(false);
    LoadParticles(*look, vizeDozid);
    if (auto* swapper = _currentInstanceVisuals->GetReference<MaterialSwapperManager>())
        swapper->SetMaterials(look->Materials());

    if (levelUp && look->UseEggTransition) {
        LoadEgg(*look);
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
    if (!vizeDozid || !visuals) return accessories->LoadAccessories(look.AllAccessories);
    const std::vector<AccessoryElement>& worn = visuals->VizeDozidAccessories;
    SceneObject* bone = nullptr;
    if (!firstSpawn && !worn.empty() && visuals->VizeDozidAccessorySpawnedParticle.IsSet() &&
        accessories->TryGetParentBone(worn[0].BoneToAttach, bone)) {
        run(AddressablePFXFactory::AsyncPlayPfxAsset(visuals->VizeDozidAccessorySpawnedParticle, *_scope,
                                                     bone->position()));
    }
    accessories->LoadAccessories(worn);
}

void WorkerModelBase::LoadParticles(const CharacterVisualElement& look, bool vizeDozid) {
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
        if (each.place && each.effect.IsSet())
            each.place->SetDynamicParticle(
                AddressableFactory::AttachPooledAsset(each.effect.Address, each.place->object()));
    }
}

void WorkerModelBase::LoadEgg(const CharacterVisualElement& look) {
    _eggRevealParticle = AddressableFactory::AttachPooledAsset(look.EggSpawnParticle.Address, *artTransform);
    _eggVisual = AddressableFactory::AttachPooledAsset(look.EggModel.Address, *artTransform);
    if (!_eggVisual) return;
    _eggVisual->object().setActive(false);
    if (auto* swapper = _eggVisual->GetReference<MaterialSwapperManager>())
        swapper->SetMaterials({look.EggMaterial.get()});
}

// Plays the egg's hatching animation, then the normal level-up.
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
