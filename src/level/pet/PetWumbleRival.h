#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Animator;
class ConfigService;
class CreateWorldUITracker;
class IJubbleBoneRaceService;
class IJubbleBoneView;
class WorldUITrackingFactory;
struct CharacterVisualElement;

// Shows the pet's rival. Now and then the rival begins or stops gnawing.
class PetWumbleEnemyModel : public Component {
public:
    void LoadInstanceArt(const CharacterVisualElement& look);

protected:
    void Update() override;

private:
    Ref<Animator> _animator;
    bool _isHittingJubbleBone = false;
    double _timeTillNextAnimSwap = 0;
};

// The bone that the rival guards. The time for which the pet still stays can float over it.
class JubbleBoneModel : public Component {
public:
    void Show(bool withTime);
    void DisableModel();

protected:
    Ref<CreateWorldUITracker> _obstacleUITracker;

private:
    void ReturnUI();

    Inject<IJubbleBoneRaceService> _jubbleBoneRaceService;
    Inject<WorldUITrackingFactory> _worldUITrackingFactory;
    Ref<IJubbleBoneView> _obstacleUI;
};

// Shows the rival and its bone, and makes them when they are first needed.
class PetWumbleRival : public LivingObject {
public:
    ~PetWumbleRival() override { end(); }
    // Puts the rival on the seat, with the bone beside it. While the timer is paused, only the bone is there.
    void Guard(SceneObject& seat, bool isTimerPaused);
    void Hide();
    bool IsSeen() const { return _enemy && _enemy->object().active(); }

private:
    Task<> Vanish();
    void Puff();  // Shows the smoke in which the rival comes and goes.

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Ref<PetWumbleEnemyModel> _enemy;
    Ref<JubbleBoneModel> _bone;
    Task<> _vanishing;
};
