#pragma once
#include <optional>

#include "core/types/GameStateTypes.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "presentation/visuals/PooledCharacterModel.h"

class ConfigService;
class GameStateService;
class Showcase;
struct GameStateUpdatedEvent;

// A rig: one character in a showcase, on a turntable that a finger can spin. The character belongs to a game state, and
// is hidden while the game is in another state.
class PetWumbleRenderGroup : public Component {
public:
    Showcase& Texture() const { return *camera; }  // for ShowcaseImage::setShowcase

    // Shows a character in place of the one before, and in the same game state. If there was none before, the character
    // belongs to `state` or, if that is not given, to the present state. `animation` is a trigger, and may be empty.
    void LoadWorkerArt(const CharacterVisualElement& visual, NameHash animation = {},
                       std::optional<GameStateTypes> state = {});
    void SetWumbleAnimation(NameHash animation);
    void UnloadWorker();
    DynamicMonoManager* CurrentWorkerVisuals() const { return _character.get(); }
    Animator* GetAnimator() const { return _animatorTriggerController.GetAnimator(); }

    void IsDragging();  // Call this when the finger has come down on the rig's picture.

protected:
    void Awake() override;
    void Update() override;

    Ref<SceneObject> workerParent, rotateParent;
    Ref<Showcase> camera;

private:
    void OnGameStateUpdated(const GameStateUpdatedEvent& message);
    Task<> HideWhenCovered();
    void Turn(float degrees);

    Task<> _hiding;
    PooledInstance _character;
    AnimatorTriggerController _animatorTriggerController;
    GameStateTypes _linkedGameStateType{};

    bool _isDragging = false;
    float _velocity = 0;  // radians a frame
    float _lastPointerX = 0;

    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameStateService;
};
