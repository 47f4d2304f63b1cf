#pragma once
#include "core/types/GridVector.h"
#include "engine/animation/tween.h"
#include "engine/base/name_hash.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/input/ITouchable.h"

// The model of a pickup. It does not know what it represents: it publishes requests to find out which visuals to show
// and what a tap does, so that any feature can answer. See LevelObjectRequests.h.
class LevelGenericModel : public DynamicMonoManager, public ITouchable {
public:
    static constexpr int INVALID_ID = -1;

    // Call this whenever the model is taken from its pool.
    void Init(int id, GridVector idPos, WorldSpaceTouchableTypes touchableType);
    int Id() const { return _id; }
    GridVector IdPos() const { return _idPos; }
    void SetPos(GridVector idPos) { _idPos = idPos; }
    void GlideTo(GridVector idPos);
    SceneObject* Art() const { return _artParent.get(); }  // Returns the parent object of the visuals.

    void RefreshVisuals();
    void ReleaseVisuals();
    void RunAnimationTrigger(NameHash trigger);
    virtual void RefreshWorldUIPosition() {}

    WorldSpaceTouchableTypes TouchableType() const override { return _touchableType; }
    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool can) { _canBeTouchedByPlayer = can; }
    void OnTouchDown(const Ray&) override;
    void OnTouchUp(const Ray&) override {}

protected:
    void OnDisable() override;

    Ref<SceneObject> _artParent;
    Timing _glideTiming{0.2};

private:
    void NeedId(const char* purpose) const;
    void LoadVisual(const std::string& address);

    int _id = INVALID_ID;
    GridVector _idPos{-1, -1};
    WorldSpaceTouchableTypes _touchableType = WorldSpaceTouchableTypes::None;
    bool _canBeTouchedByPlayer = true;
    std::vector<Ref<DynamicMonoManager>> _visuals;
    Motion _glide;
};
