#include "abilities/kinds/splash/SplashWumble.h"

#include "abilities/displays/AnimationSignalListener.h"
#include "collections/api/IMetaWumblePresenceService.h"
#include "core/config/GlobalElementRegister.h"
#include "engine/base/log.h"
#include "level/api/LevelObjectRequests.h"

void SplashWumble::Show(AbilityVisState state, GridVector cell) {
    if (state == _state && cell == _cell) return;
    _doing = {};
    _model = {};
    _waitingEffect = {};
    _state = state;
    _cell = cell;
    switch (state) {
        case AbilityVisState::Waiting: Wait(); break;
        case AbilityVisState::Hiding: publish(RefreshLevelObjectEvent{cell}); break;
        case AbilityVisState::Presence: JoinTheOthers(); break;
        case AbilityVisState::None: break;
    }
}

void SplashWumble::Wait() {
    const IVisualisedCharacter* character = Character();
    if (!character) return;
    _model = PooledCharacterModel(character->CharacterVisualElement(), _scope);
    if (!_model.Visual) {
        logError("[SplashPersistentListener] Failed to load the display model stored for the visual character '{}'",
                 _holderId.ToString());
        _state = AbilityVisState::None;  // makes the next call to Show() try again
        return;
    }
    _model.SetInFront(false);  // the model stays for minutes, and must not be drawn over popups
    _model.Visual->object().setPosition(_cell.ToVec3XZ() + _settings.WaitingOffset);
    _model.Visual->object().setRotation({});
    _model.Animator.TriggerAnimation(NameHash(_settings.WaitingAnimTrigger));
    _waitingEffect = PooledInstance(
        AddressableFactory::GetPooledAsset(_settings.WaitingParticles.Address, _scope, nullptr, _cell.ToVec3XZ()));
    if (!_waitingEffect)
        logError("[SplashPersistentListener] Failed to load the waiting PFX at '{}'",
                 _settings.WaitingParticles.Address);
}

bool SplashWumble::TryDive(const Callback<>& onComplete) {
    if (_state != AbilityVisState::Waiting || !_model.Visual) return false;
    if (!_model.Visual->GetReference<AnimatorEventReceiver>()) {
        logError(
            "[SplashPersistentListener] Unable to trigger the animation '{}' on '{}' as no AnimatorEventReceiver "
            "component could be found to receive the complete signal",
            _settings.ObstacleDestroyedAnimTrigger, _model.Visual->object().name);
        return false;
    }
    _doing = Dive(onComplete);
    return true;
}

Task<> SplashWumble::Dive(Callback<> onComplete) {
    const AnimationSignalListener signals(*_model.Visual->GetReference<AnimatorEventReceiver>());
    _model.Animator.TriggerAnimation(NameHash(_settings.ObstacleDestroyedAnimTrigger));
    WaitForSeconds limit(_settings.AnimationSequenceTimeoutDuration);
    co_await until([&] { return signals.Heard(_settings.SequenceCompleteSignal) || limit.over(); });
    if (!signals.Heard(_settings.SequenceCompleteSignal)) {
        logWarning(
            "[SplashPersistentListener] Didn't receive the sequence complete event '{}' when processing '{}' on '{}'",
            _settings.SequenceCompleteSignal.name(), _settings.ObstacleDestroyedAnimTrigger,
            _model.Visual->object().name);
    }
    onComplete();
}

void SplashWumble::JoinTheOthers() const {
    const IVisualisedCharacter* character = Character();
    if (!character) return;
    if (auto* presence = _scope.find<IMetaWumblePresenceService>())
        return presence->AddMetaWumbleToSpawn(_holderId, character->CharacterVisualElement(), /*showParticle*/ true);
    logError(
        "[SplashPersistentListener] Failed to find the IMetaWumblePresenceService interface to visualise the wumble");
}

const IVisualisedCharacter* SplashWumble::Character() const {
    const auto* character = _scope.get<GlobalElementRegister>().TryGetElement<IVisualisedCharacter>(_holderId);
    if (!character)
        logError("[SplashPersistentListener] Unable to load the IVisualisedCharacter instance stored under the ID '{}'",
                 _holderId.ToString());
    return character;
}
