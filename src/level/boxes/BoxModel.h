#pragma once
#include "core/types/RewardTypes.h"
#include "engine/animation/tween.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/input/ITouchable.h"

class ParticleTrigger;
struct BoxSpawningTweenSettings;

// Shows a box, and its flight from the launcher. The player can tap a box even while it flies. A finger that is drawn
// across several boxes opens them all.
class BoxModel : public DynamicMonoManager, public ISwipeable {
public:
    void Init(int id, RewardBoxTypes boxType);  // Call this each time the model leaves its pool.
    void FlyFrom(Vec3 launcher, const BoxSpawningTweenSettings& flight);  // Lets the box fly to its present place.
    void PutAt(Vec3 place);  // Puts the box at a place, and ends its flight.

    RewardBoxTypes BoxType() const { return _boxType; }
    // Returns the effect that plays when the box lands.
    ParticleTrigger* Impact() const { return ImpactParticle.get(); }
    bool IsFlying() const { return _flight.running(); }
    SceneObject* Art() const { return artParent.get(); }  // Returns the parent of the box's looks.

    WorldSpaceTouchableTypes TouchableType() const override;
    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool can) { _canBeTouchedByPlayer = can; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override;

protected:
    void OnDisable() override;

    Ref<SceneObject> rotationParent, artParent;  // artParent lies inside rotationParent
    Ref<ParticleTrigger> ImpactParticle;

private:
    void Land();
    void ShowShadow(bool shown);

    int _id = -1;
    RewardBoxTypes _boxType{};
    bool _canBeTouchedByPlayer = true;
    Motion _flight;
};
