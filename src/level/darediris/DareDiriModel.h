#pragma once
#include "level/markers/MovableMarkerModelBase.h"

class DareDiriInstance;
class DareDirisFactory;
class IObstacleView;
class ITimeService;
class ObstacleInstance;

// Shows a dare diri (bomb). While the player holds it over a valid target, its fuse burns and a health bar previews the
// damage.
class DareDiriModel : public MovableMarkerModelBase {
public:
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::DareDiri; }
    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::Bomb; }
    void Init(DareDiriInstance& bomb, DareDirisFactory& factory);
    void Clear() override;
    void OnTouchUp(const Ray& touchInputRay) override;

    void RefreshLevel(bool levelUp);
    void ShowMergePartnerAbove(bool isAbove);
    Task<> RunExplosionAnim();
    Task<> RunAfterExplosionAnim();

protected:
    void Awake() override;
    NameHash NormalLevelUpAnimId() const override;
    NameHash DragBoolAnimParamId() const override;
    void OnTouchBegan() override;
    void ShowDrop(const MarkerDrag& drag) override;
    void HideDrop() override;
    void ReturnAllCharacterAssets() override;

    Ref<ParticleTrigger> _bombLitParticle, _bombExplodeParticle, _afterMergeEffectsParticle;
    Ref<CreateWorldUITracker> _obstacleUITracker;  // anchor of the target's health bar

private:
    Task<> LoadInstanceArt(bool levelUp);
    void AimAt(ObstacleInstance* target);
    void ShowFuse(bool burns);
    void LeaveTarget();
    void RefreshTargetObstacleHealthBar(bool animate);
    void UpdateEachFrameWhileHeld();

    Inject<Scope> _scope;
    Inject<ITimeService> _timeService;
    Ref<DareDirisFactory> _factory;
    Ref<DareDiriInstance> _bomb;
    Ref<ObstacleInstance> _targetObstacle;
    Ref<IObstacleView> _obstacleUI;
    GridVector _aimedAt;
    Vec3 _targetHUDPosition;
    Task<> _artLoad;
};
