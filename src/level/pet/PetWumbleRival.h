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

// Shows the pet's rival. Now and then it begins to gnaw, or leaves off.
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

// The bone that the rival guards, with the pet's time over it.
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

// The rival and its bone, made when they are first wanted.
class PetWumbleRival : public Living {
public:
    ~PetWumbleRival() override { end(); }
    void Guard(SceneObject& seat, bool isTimerPaused);  // during a pause it vanishes, and leaves the bone
    void Hide();
    bool IsSeen() const { return _enemy && _enemy->object().active(); }

private:
    Task<> Vanish();
    void Puff();  // the smoke in which it comes and goes

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Ref<PetWumbleEnemyModel> _enemy;
    Ref<JubbleBoneModel> _bone;
    Task<> _vanishing;
};
