#include "ui/rigs/PetWumbleRenderGroup.h"

#include <cmath>
#include <utility>

#include "core/config/ConfigService.h"
#include "engine/input/pointer.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/showcase.h"
#include "presentation/audio/AudioAnimationManager.h"
#include "presentation/effects/dress/AccessoryManager.h"
#include "presentation/input/GameStateService.h"
#include "ui/settings/UIMetaWumbleSettings.h"

CONTENT(PetWumbleRenderGroup, workerParent, rotateParent, camera)

static constexpr float DegreesPerRadian = 57.29578f;
static constexpr float FastestCoasting = 10;      // degrees per frame
static constexpr float SlowestCoasting = 0.001f;  // radians per frame
static constexpr double PopupFading = 0.25;       // seconds; longer than any popup takes to fade in or out

void PetWumbleRenderGroup::Awake() { on(&PetWumbleRenderGroup::OnGameStateUpdated); }

void PetWumbleRenderGroup::OnGameStateUpdated(const GameStateUpdatedEvent& message) {
    _hiding = {};
    if (!_character) return;
    if (message.NewGameState == _linkedGameStateType)
        _character->object().setActive(true);
    else
        _hiding = HideWhenCovered();
}

// Hides the character after a delay, because the game state changes before the popup that covers the character has
// faded in, or before the character's own popup has faded out.
Task<> PetWumbleRenderGroup::HideWhenCovered() {
    co_await seconds(PopupFading);
    if (_character) _character->object().setActive(false);
}

void PetWumbleRenderGroup::LoadWorkerArt(const CharacterVisualElement& visual, NameHash animation,
                                         std::optional<GameStateTypes> state) {
    // A new character keeps the game state of the one it replaces, because the current state may belong to a popup that
    // covers the panel.
    if (!_character) _linkedGameStateType = state.value_or(_gameStateService->CurrentGameState());
    UnloadWorker();
    _isDragging = false;
    _velocity = 0;
    rotateParent->setLocalRotation({});
    _character = std::move(PooledCharacterModel(visual, object().scope(), /*isVisible*/ false).Visual);
    if (!_character) return;
    SceneObject& character = _character->object();
    character.setParent(workerParent.get(), false);
    character.setLocalPosition({});
    character.setLocalRotation({});
    if (auto* sounds = _character->GetReference<AudioAnimationManager>()) sounds->Is3dSpace = false;
    // A showcase draws only models, so particles are switched off here. The pool switches them on again.
    for (ParticleSystem* particles : character.allBelow<ParticleSystem>()) particles->object().setActive(false);
    character.setActive(true);
    if (_linkedGameStateType != _gameStateService->CurrentGameState()) _hiding = HideWhenCovered();
    _animatorTriggerController.Init(_character->GetReference<Animator>());
    SetWumbleAnimation(animation);
}

void PetWumbleRenderGroup::SetWumbleAnimation(NameHash animation) {
    if (animation) _animatorTriggerController.TriggerAnimation(animation);
}

void PetWumbleRenderGroup::UnloadWorker() {
    _hiding = {};
    if (!_character) return;
    if (auto* sounds = _character->GetReference<AudioAnimationManager>()) sounds->Is3dSpace = true;
    if (auto* accessories = _character->GetReference<AccessoryManager>()) accessories->RemoveAccessories();
    _character = {};
    _animatorTriggerController.RemoveAnimator();
}

void PetWumbleRenderGroup::IsDragging() {
    _isDragging = true;
    _lastPointerX = Pointer::current().position().x;
}

void PetWumbleRenderGroup::Update() {
    if (!_character || (!_isDragging && std::abs(_velocity) <= SlowestCoasting)) return;
    const auto& settings = _configService->NeedDynamicConfig<UIMetaWumbleSettings>();
    const Pointer& pointer = Pointer::current();
    const float seconds = float(Game::current().frameTime());
    if (pointer.released()) {
        _isDragging = false;
    } else if (_isDragging) {
        const float way = pointer.position().x - std::exchange(_lastPointerX, pointer.position().x);
        _velocity = way * settings.RotationSpeed * seconds;
        Turn(-_velocity * DegreesPerRadian);
    } else {
        Turn(clamp(-_velocity * DegreesPerRadian, -FastestCoasting, FastestCoasting));
        _velocity *= 1 - clamp(seconds * settings.InertiaDamping, 0.f, 1.f);
    }
}

void PetWumbleRenderGroup::Turn(float degrees) {
    rotateParent->setLocalRotation(Quat::around({0, 1, 0}, degrees) * rotateParent->localRotation());
}
