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

// The model of a marker (a worker, the pet or a bomb), which the player can drag. During a drag, it reports the
// finger's position and previews where the marker would land; see MovableMarkersResolutionHandler.
//
// Models are pooled: Init prepares one for a marker, and Clear resets it.
class MovableMarkerModelBase : public DynamicMonoManager, public IDraggable {
public:
    virtual MovableMarkerTypes MarkerType() const = 0;
    void Init(int id, const MovableMarkerSettingsBase& globalSettings);
    virtual void Clear();  // Returns the marker's art and badge to their pools.
    int ID() const { return _id; }

    // The marker's instance sets these callbacks.
    Callback<> OnTouched;   // called at the start of a touch
    Callback<> OnPickedUp;  // called at the start of a drag
    Callback<> OnPat;
    // Called when the touch ends, with the marker of the same level that this one was dropped on, or null.
    Callback<MovableMarkerInstanceBase*> OnPutDown;

    // These functions handle touches.

    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool canBeTouched) { _canBeTouchedByPlayer = canBeTouched; }
    void OnTouchDown(const Ray& touchInputRay) override;
    void OnDragUpdate(const Ray& touchInputRay) override;
    void OnTouchUp(const Ray& touchInputRay) override;
    void CancelDrag();  // Ends the drag as if the player had dropped the marker on its old cell.
    bool IsTouched() const { return _isTouched; }
    bool IsDragging() const { return _isDragging; }

    bool IsClearPath(GridVector from, GridVector to) const;

    // These functions control the marker's appearance.

    IMovableMarkerView* MarkerUI() const { return _markerUI; }
    void RefreshLevelBadge(int levelIndex);
    void TriggerAnimation(NameHash trigger);
    void SetMergeHovering(bool hovering);
    void SetMergeAble(bool mergeable);  // Highlights the marker while the player holds another one of the same level.

protected:
    virtual NameHash NormalLevelUpAnimId() const = 0;
    virtual NameHash DragBoolAnimParamId() const = 0;
    virtual void OnTouchBegan() {}  // Called when a touch begins. A drag may follow.
    virtual void OnDragStarted() {}
    virtual void ShowDrop(const MarkerDrag& drag);  // Previews what would happen if the marker were dropped now.
    virtual void HideDrop();
    virtual void ReturnAllCharacterAssets();

    void FaceArt(Vec3 direction);
    void FaceCamera() { FaceArt({0, 0, -1}); }
    void ShowArt(DynamicMonoManager& art);  // Shows this art, and plays all further animations on it.
    void PlayNormalLevelUp();
    void CreateUI();  // Creates the level badge, unless there is one already.
    void DestroyUI();

    Ref<CreateWorldUITracker> markerUITracker;
    Ref<SceneObject> artTransform;
    Ref<ParticleTrigger> dropMarkerParticle;     // shown on the cell where the marker will land
    Ref<ParticleTrigger> dropDirectionParticle;  // points to the obstacle that the marker will dig at from that cell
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
    Vec3 _grip;    // where the finger grabbed the marker
    Vec3 _finger;  // the ground position that the finger points to
    GridVector _fingerCell;
    Ref<MovableMarkerInstanceBase> _mergeTarget;
    struct Outline {
        Ref<ModelView> model;
        float width;
        Color color;
    };
    Motion _turn;
    std::vector<Outline> _outlines;  // the models' original outlines, restored after the highlight
};
