#pragma once
#include "core/types/RewardTypes.h"
#include "engine/animation/tween.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/input/ITouchable.h"

class ParticleTrigger;
struct BoxSpawningTweenSettings;

// Shows a box, and its flight from the launcher. The player can tap a box in mid-air, and open several boxes with one
// swipe.
class BoxModel : public DynamicMonoManager, public ISwipeable {
public:
    void Init(int id, RewardBoxTypes boxType);  // Call this whenever the model is taken from its pool.
    // Plays the flight from the launcher to the box's current position.
    void FlyFrom(Vec3 launcher, const BoxSpawningTweenSettings& flight);
    void PutAt(Vec3 place);  // Moves the box to a position at once, and ends its flight.

    RewardBoxTypes BoxType() const { return _boxType; }
    // Returns the effect that plays when the box lands.
    ParticleTrigger* Impact() const { return ImpactParticle.get(); }
    bool IsFlying() const { return _flight.running(); }
    SceneObject* Art() const { return artParent.get(); }  // Returns the parent of the box's visuals.

    WorldSpaceTouchableTypes TouchableType() const override;
    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool can) { _canBeTouchedByPlayer = can; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override;

protected:
    void OnDisable() override;

    Ref<SceneObject> rotationParent, artParent;  // artParent is below rotationParent in the hierarchy
    Ref<ParticleTrigger> ImpactParticle;

private:
    void Land();
    void ShowShadow(bool shown);

    int _id = -1;
    RewardBoxTypes _boxType{};
    bool _canBeTouchedByPlayer = true;
    Motion _flight;
};
