#pragma once
#include "engine/math/curve.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene.h"
#include "minigames/revuvoduzu/crowd/CrowdFormation.h"

class Label;
class ModelCopies;

// Draws a crowd of runners around its object in a few instanced draw calls, and a sign with their number.
class RevUvoduzuUnitRenderer : public Component {
public:
    CrowdFormation& Formation() { return _formation; }
    const CrowdFormation& Formation() const { return _formation; }
    int UnitCount() const { return _formation.Count(); }
    bool IsDead() const { return _isDead; }
    Bounds Volume() const { return groupCollider->bounds(); }  // includes a margin around the units (colliderBuffer)

    void AddNewUnits(int count, bool playSfx);
    void RemoveFurthestUnits(int count);
    // With `Leaves`, the unit leaves without dying: it is removed despite preventDeath, and OnDeath is not called.
    enum class Removal { MayDie, Leaves };
    void RemoveSpecificUnit(int unit, Removal removal = Removal::MayDie);

    // These functions query the formation with world positions.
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
    virtual bool AdjustPosition(int, Vec3&) const { return true; }  // adjusts where a unit is drawn; false hides it
    virtual int CountToShow() { return UnitCount(); }
    bool IsHemmedIn(int unit) const;
    float RandomValue(int unit) const { return LookOf(unit).Phase; }

    std::vector<Ref<ModelCopies>> _variants;  // the runners' models, animated at different speeds
    // Cheaper models for units deep inside a large crowd, where only heads and hats are visible.
    std::vector<Ref<ModelCopies>> _hemmedInVariants;
    Curve hemmedInByCount = 0;  // number of innermost slots that can use the cheaper models, by number of units
    Ref<ModelCopies> _shadows;
    Ref<Collider> groupCollider;  // a sphere that is resized to fit the formation
    Ref<SceneObject> _counter;
    Ref<Label> counterLabel;
    bool countsBehind = false;  // whether the sign is behind the crowd, so that it does not block the view ahead
    float unitSeparation = 0.4f, unitRandomExtent = 0.05f, colliderBuffer = 1;
    Curve scaleByCount = 1;     // shrinks large crowds to fit the road
    bool preventDeath = false;  // whether unit 0 cannot be killed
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
    std::array<Look, CrowdFormation::Slots> _looks;  // indexed by slot
    int _shownCount = CrowdFormation::None, _hemmedInSlots = 0;
    bool _isDead = false;
    float _scale = 1, _counterPlace = 0, _lastRow = 0;
};
