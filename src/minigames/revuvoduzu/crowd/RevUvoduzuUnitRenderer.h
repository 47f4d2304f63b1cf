#pragma once
#include "engine/math/curve.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene.h"
#include "minigames/revuvoduzu/crowd/CrowdFormation.h"

class Label;
class ModelCopies;

// Shows a crowd of runners around its object, and a sign with their number. The whole crowd takes only a few drawing
// calls.
class RevUvoduzuUnitRenderer : public Component {
public:
    CrowdFormation& Formation() { return _formation; }
    const CrowdFormation& Formation() const { return _formation; }
    int UnitCount() const { return _formation.Count(); }
    bool IsDead() const { return _isDead; }
    Bounds Volume() const { return groupCollider->bounds(); }  // reaches a little beyond the outermost unit

    void AddNewUnits(int count, bool playSfx);
    void RemoveFurthestUnits(int count);
    enum class Removal { MayDie, Leaves };  // Leaves: the unit goes despite preventDeath, and does not count as dead
    void RemoveSpecificUnit(int unit, Removal removal = Removal::MayDie);

    // These functions ask the formation about places in the world.
    Vec3 GetUnitWorldPosition(int unit) const { return object().position() + _formation.OffsetOf(unit); }
    int FindClosestUnitToPosition(Vec3 place, bool ignorePinned = false) const {
        return _formation.Nearest(place - object().position(), ignorePinned);
    }
    std::vector<int> SlotsNearestTo(Vec3 place) const { return _formation.SlotsFrom(place - object().position()); }

protected:
    void Awake() override;
    void LateUpdate() override;
    virtual void FurthestUnitRemoved(int) {}
    virtual void OnDeath() {}
    virtual bool AdjustPosition(int, Vec3&) const { return true; }  // moves a unit in the world; false if it is hidden
    virtual int CountToShow() { return UnitCount(); }
    bool IsHemmedIn(int unit) const;
    float RandomValue(int unit) const { return LookOf(unit).Phase; }

    std::vector<Ref<ModelCopies>> _variants;  // the runners' models, each out of step with the others
    // These cheaper models are for units deep in a great crowd, of which only heads and hats are seen.
    std::vector<Ref<ModelCopies>> _hemmedInVariants;
    Curve hemmedInByCount = 0;  // how many of the innermost slots can get the cheaper model, by the number of units
    Ref<ModelCopies> _shadows;
    Ref<Collider> groupCollider;  // a sphere, kept around the formation
    Ref<SceneObject> _counter;
    Ref<Label> counterLabel;
    bool countsBehind = false;  // whether the sign stands behind the crowd, where it hides nothing ahead
    float unitSeparation = 0.4f, unitRandomExtent = 0.05f, colliderBuffer = 1;
    Curve scaleByCount = 1;     // shrinks a great crowd, so that it fits the road
    bool preventDeath = false;  // whether unit 0 stays when others go
    float lerpSpeed = 10, maxLerpDistance = 10, unitWiggleSpeed = 1, unitWiggleMagnitude = 0.1f;

private:
    struct Look {
        size_t Variant = 0;
        float Phase = 0;
    };
    const Look& LookOf(int unit) const { return _looks[size_t(_formation.SlotOf(unit))]; }
    void FitToFormation();
    void DrawUnits();
    void ShowCounter();

    CrowdFormation _formation;
    std::array<Look, CrowdFormation::Slots> _looks;  // by slot
    int _shownCount = CrowdFormation::None, _hemmedInSlots = 0;
    bool _isDead = false;
    float _scale = 1, _counterPlace = 0, _lastRow = 0;
};
