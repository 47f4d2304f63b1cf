#pragma once
#include "core/types/GridVector.h"
#include "engine/animation/tween.h"
#include "engine/base/scope.h"
#include "level/markers/MovableMarkerInstanceBase.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"
#include "presentation/input/ITouchable.h"

class CreateWorldUITracker;
class IGridStateInfoProvider;
class IMovableMarkerView;
class ITargetInfoProvider;
class ModelView;
class MovableMarkersResolutionHandler;
class ParticleTrigger;
class WorldUITrackingFactory;
struct MarkerDrag;
struct MovableMarkerSettingsBase;

// Shows a marker, and lets the finger drag it. It reports where the finger is, and shows where the rules let it land;
// see MovableMarkersResolutionHandler. Models come from pools: Init begins a new life, Clear ends it.
class MovableMarkerModelBase : public DynamicMonoManager, public IDraggable {
public:
    virtual MovableMarkerTypes MarkerType() const = 0;
    void Init(int id, const MovableMarkerSettingsBase& globalSettings);
    virtual void Clear();  // gives back its art and its badge
    int ID() const { return _id; }

    // For its instance.
    Callback<> OnTouched;   // before anything else
    Callback<> OnPickedUp;  // the drag begins
    Callback<> OnPat;
    Callback<MovableMarkerInstanceBase*> OnPutDown;  // on its equal, if there is one

    // Touches.
    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool canBeTouched) { _canBeTouchedByPlayer = canBeTouched; }
    void OnTouchDown(const Ray& touchInputRay) override;
    void OnDragUpdate(const Ray& touchInputRay) override;
    void OnTouchUp(const Ray& touchInputRay) override;
    void CancelDrag();  // as if it had been let go where it was taken
    bool IsTouched() const { return _isTouched; }
    bool IsDragging() const { return _isDragging; }

    bool IsClearPath(GridVector from, GridVector to) const;

    // Its looks.
    IMovableMarkerView* MarkerUI() const { return _markerUI; }
    void RefreshLevelBadge(int levelIndex);
    void TriggerAnimation(NameHash trigger);
    void SetMergeHovering(bool hovering);
    void SetMergeAble(bool mergeable);  // it stands out as long as one that it could merge with is held

protected:
    virtual NameHash NormalLevelUpAnimId() const = 0;
    virtual NameHash DragBoolAnimParamId() const = 0;
    virtual void OnTouchBegan() {}  // a drag may follow
    virtual void OnDragStarted() {}
    virtual void ShowDrop(const MarkerDrag& drag);  // what would happen now
    virtual void HideDrop();
    virtual void ReturnAllCharacterAssets();

    void FaceArt(Vec3 direction);  // turns there
    void FaceCamera() { FaceArt({0, 0, -1}); }
    void ShowArt(DynamicMonoManager& art);  // from now on, animations are its own
    void PlayNormalLevelUp();
    void CreateUI();  // its badge, unless it has one
    void DestroyUI();

    Ref<CreateWorldUITracker> markerUITracker;
    Ref<SceneObject> artTransform;
    Ref<ParticleTrigger> dropMarkerParticle;     // on the cell where it will land
    Ref<ParticleTrigger> dropDirectionParticle;  // to what it will work on there
    Ref<ParticleTrigger> mergingParticle, revealsParticle, highlightParticle;
    float mergeableOutline = 0;
    Color mergeableOutlineColor;

    Inject<ITargetInfoProvider> _targetInfoProvider;
    Inject<WorldUITrackingFactory> _worldUITrackingFactory;
    Ref<DynamicMonoManager> _currentInstanceVisuals;
    AnimatorTriggerController _animator;

private:
    bool FollowTouch(const Ray& ray);
    void ReportFinger();
    void StartDrag();
    void HoldInFront(const Ray& sight);
    void CastShadow(bool shown);
    void ShowDropDirection(const MarkerDrag& drag);
    void ShowMergeTarget(MovableMarkerInstanceBase* found);
    void ResetLastMergeableInstance();
    void ShowMergeAble();

    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<MovableMarkersResolutionHandler> _resolutionHandler;
    const MovableMarkerSettingsBase* _settings = nullptr;
    IMovableMarkerView* _markerUI = nullptr;
    int _id = -1;
    bool _canBeTouchedByPlayer = true, _isTouched = false, _isDragging = false, _isMergeAble = false;
    Vec3 _originPosition;
    Vec3 _grip;    // where the finger took hold
    Vec3 _finger;  // on the ground
    GridVector _fingerCell;
    Ref<MovableMarkerInstanceBase> _mergeTarget;
    struct Outline {
        Ref<ModelView> model;
        float width;
        Color color;
    };
    Motion _turn;
    std::vector<Outline> _outlines;  // as they were before it stood out
};
