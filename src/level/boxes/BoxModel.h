#pragma once
#include "core/types/RewardTypes.h"
#include "engine/animation/tween.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/input/ITouchable.h"

class ParticleTrigger;
struct BoxSpawningTweenSettings;

// Shows a box, and its flight from the launcher. It can be tapped also while it flies, and a finger that is drawn
// across several opens them all.
class BoxModel : public DynamicMonoManager, public ISwipeable {
public:
    void Init(int id, RewardBoxTypes boxType);                            // each time it leaves its pool
    void FlyFrom(Vec3 launcher, const BoxSpawningTweenSettings& flight);  // to where it stands now
    void PutAt(Vec3 place);                                               // also out of its flight

    RewardBoxTypes BoxType() const { return _boxType; }
    ParticleTrigger* Impact() const { return ImpactParticle.get(); }  // plays when it lands
    bool IsFlying() const { return _flight.running(); }
    SceneObject* Art() const { return artParent.get(); }  // around its looks

    WorldSpaceTouchableTypes TouchableType() const override;
    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool can) { _canBeTouchedByPlayer = can; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override;

protected:
    void OnDisable() override;

    Ref<SceneObject> rotationParent, artParent;  // the second inside the first
    Ref<ParticleTrigger> ImpactParticle;

private:
    void Land();
    void ShowShadow(bool shown);

    int _id = -1;
    RewardBoxTypes _boxType{};
    bool _canBeTouchedByPlayer = true;
    Motion _flight;
};
