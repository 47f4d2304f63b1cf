#include "level/pet/PetWumbleRival.h"

#include "core/config/ConfigService.h"
#include "core/util/Random.h"
#include "engine/animation/animator.h"
#include "engine/scene/prefab.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "level/api/LevelViews.h"
#include "level/api/PetMessages.h"
#include "level/pet/PetWumbleSettings.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

CONTENT(PetWumbleEnemyModel)
CONTENT(JubbleBoneModel, _obstacleUITracker)

void PetWumbleEnemyModel::LoadInstanceArt(const CharacterVisualElement& look) {
    _animator = spawn(look.CharacterModel.Address, object().scope(), &object()).get<Animator>();
}

void PetWumbleEnemyModel::Update() {
    _timeTillNextAnimSwap -= Game::current().frameTime();
    if (_timeTillNextAnimSwap > 0 || !_animator) return;
    _timeTillNextAnimSwap = LooksRandom->Range(10.f, 40.f);
    _isHittingJubbleBone = !_isHittingJubbleBone;
    _animator->setBool(WorkerAnimationParameters::HITTING, _isHittingJubbleBone);
}

void JubbleBoneModel::Show(bool withTime) {
    object().setActive(true);
    if (!withTime) return ReturnUI();
    if (!_obstacleUI) {
        _obstacleUI = _worldUITrackingFactory->CreateWorldUITracking<IJubbleBoneView>(_obstacleUITracker.get(),
                                                                                      TrackedState::NonStatic);
    }
    if (_obstacleUI) _obstacleUI->Set(*_jubbleBoneRaceService);
}

void JubbleBoneModel::DisableModel() {
    object().setActive(false);
    ReturnUI();
}

void JubbleBoneModel::ReturnUI() {
    if (!_obstacleUI) return;
    _obstacleUI->Return();
    _worldUITrackingFactory->ReturnWorldUI(_obstacleUI->RectTransform());
    _obstacleUI = {};
}

void PetWumbleRival::Guard(SceneObject& seat, bool isTimerPaused) {
    const auto& settings = _configService->GetGlobalConfig<GlobalPetWumbleSettings>();
    if (!_enemy) {
        const auto& looks = _configService->NeedDynamicConfig<AllPetWumbleVisuals>();
        _bone = spawn(looks.JubbleBoneVisual.Address, *_scope).get<JubbleBoneModel>();
        _enemy = spawn(settings.EnemyModelPrefab.Address, *_scope).get<PetWumbleEnemyModel>();
        _enemy->LoadInstanceArt(looks.EnemyModelVisual);
        _enemy->object().setActive(false);
    }
    _bone->object().setPosition(seat.position() + settings.BoneOffset);
    _bone->Show(!isTimerPaused);
    if (!isTimerPaused) {
        _vanishing.cancel();
        _enemy->object().setPosition(seat.position());
        if (!IsSeen()) Puff();
        _enemy->object().setActive(true);
    } else if (IsSeen() && !_vanishing.running()) {
        _vanishing = Vanish();
    }
}

Task<> PetWumbleRival::Vanish() {
    co_await seconds(1);
    Puff();
    publish(EvilWumbleDisappearingAudioEvent());
    co_await seconds(1);
    _enemy->object().setActive(false);
}

void PetWumbleRival::Puff() {
    const AssetReference& puff = _configService->NeedDynamicConfig<AllPetWumbleVisuals>().EnemySpawnParticle;
    run(AddressablePFXFactory::AsyncPlayPfxAsset(puff, *_scope, _enemy->object().position()));
}

void PetWumbleRival::Hide() {
    _vanishing.cancel();
    if (_enemy) _enemy->object().setActive(false);
    if (_bone) _bone->DisableModel();
}
