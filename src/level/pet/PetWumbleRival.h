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

// The model of the pet's rival. Starts and stops gnawing at its bone at random intervals.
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

// The bone that the rival guards. A timer over it can show how much longer the pet stays.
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

// Controls the rival and its bone, and creates them on first use.
class PetWumbleRival : public LivingObject {
public:
    ~PetWumbleRival() override { end(); }
    // Puts the rival on the seat, with the bone beside it. If the timer is paused, the rival vanishes and only the bone
    // stays.
    void Guard(SceneObject& seat, bool isTimerPaused);
    void Hide();
    bool IsSeen() const { return _enemy && _enemy->object().active(); }

private:
    Task<> Vanish();
    void Puff();  // Plays the puff of smoke in which the rival appears or vanishes.

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Ref<PetWumbleEnemyModel> _enemy;
    Ref<JubbleBoneModel> _bone;
    Task<> _vanishing;
};
