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

// A rig that shows one character in the UI, on a turntable that the player can spin. The character is tied to a game
// state, and is hidden while the game is in another state.
class PetWumbleRenderGroup : public Component {
public:
    Showcase& Texture() const { return *camera; }  // for ShowcaseImage::setShowcase

    // Shows a character. If it replaces another, it keeps the game state of the previous character. Otherwise, it is
    // tied to `state`, which defaults to the current state. `animation` is an animator trigger, and may be empty.
    void LoadWorkerArt(const CharacterVisualElement& visual, NameHash animation = {},
                       std::optional<GameStateTypes> state = {});
    void SetWumbleAnimation(NameHash animation);
    void UnloadWorker();
    DynamicMonoManager* CurrentWorkerVisuals() const { return _character.get(); }
    Animator* GetAnimator() const { return _animatorTriggerController.GetAnimator(); }

    void IsDragging();  // Starts a drag. Call this when the player presses the rig's image.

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
    float _velocity = 0;  // radians per frame
    float _lastPointerX = 0;

    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameStateService;
};
