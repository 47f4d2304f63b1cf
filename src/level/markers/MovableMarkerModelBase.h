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

// Shows a marker (a worker, the pet or a dare diri), and lets the player drag it. The model reports where the finger
// is, and shows where the marker would land; see MovableMarkersResolutionHandler. Models come from pools: Init prepares
// a model for a marker, and Clear frees it again.
class MovableMarkerModelBase : public DynamicMonoManager, public IDraggable {
public:
    virtual MovableMarkerTypes MarkerType() const = 0;
    void Init(int id, const MovableMarkerSettingsBase& globalSettings);
    virtual void Clear();  // Gives back the marker's art and badge.
    int ID() const { return _id; }

    // The marker's instance sets these callbacks.
    Callback<> OnTouched;   // called first when a touch begins
    Callback<> OnPickedUp;  // called when the drag begins
    Callback<> OnPat;
    // Gets the marker of the same level on which this one is dropped, or null.
    Callback<MovableMarkerInstanceBase*> OnPutDown;

    // These functions handle touches.

    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool canBeTouched) { _canBeTouchedByPlayer = canBeTouched; }
    void OnTouchDown(const Ray& touchInputRay) override;
    void OnDragUpdate(const Ray& touchInputRay) override;
    void OnTouchUp(const Ray& touchInputRay) override;
    void CancelDrag();  // Ends the drag as if the player had put the marker back.
    bool IsTouched() const { return _isTouched; }
    bool IsDragging() const { return _isDragging; }

    bool IsClearPath(GridVector from, GridVector to) const;

    // These functions change the looks of the marker.

    IMovableMarkerView* MarkerUI() const { return _markerUI; }
    void RefreshLevelBadge(int levelIndex);
    void TriggerAnimation(NameHash trigger);
    void SetMergeHovering(bool hovering);
    void SetMergeAble(bool mergeable);  // Highlights the marker while another one is held that could merge with it.

protected:
    virtual NameHash NormalLevelUpAnimId() const = 0;
    virtual NameHash DragBoolAnimParamId() const = 0;
    virtual void OnTouchBegan() {}  // Called when a touch begins. A drag may follow.
    virtual void OnDragStarted() {}
    virtual void ShowDrop(const MarkerDrag& drag);  // Shows what would happen if the marker were let go now.
    virtual void HideDrop();
    virtual void ReturnAllCharacterAssets();

    void FaceArt(Vec3 direction);  // Turns the art in this direction.
    void FaceCamera() { FaceArt({0, 0, -1}); }
    void ShowArt(DynamicMonoManager& art);  // Shows this art. From now on, animations play on it.
    void PlayNormalLevelUp();
    void CreateUI();  // Makes the marker's badge, unless it has one.
    void DestroyUI();

    Ref<CreateWorldUITracker> markerUITracker;
    Ref<SceneObject> artTransform;
    Ref<ParticleTrigger> dropMarkerParticle;     // shown on the cell where the marker will land
    Ref<ParticleTrigger> dropDirectionParticle;  // points to the obstacle at which the marker will dig there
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
    Vec3 _grip;    // the point where the finger took hold of the marker
    Vec3 _finger;  // the place on the ground to which the finger points
    GridVector _fingerCell;
    Ref<MovableMarkerInstanceBase> _mergeTarget;
    struct Outline {
        Ref<ModelView> model;
        float width;
        Color color;
    };
    Motion _turn;
    std::vector<Outline> _outlines;  // the models' usual outlines, to restore them after the highlight
};
