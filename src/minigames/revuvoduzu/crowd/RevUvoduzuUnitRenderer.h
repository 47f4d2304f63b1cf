#pragma once
#include <array>
#include <optional>

#include "engine/math/curve.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene.h"

class Label;
class ModelCopies;

// A crowd of equal runners around its object, drawn in a few calls, with its size on a sign in front.
//
// Each unit has a slot of a fixed formation and glides to it, unless the slot is pinned elsewhere. Removing a unit
// gives the last one its id, so whoever must remember a unit keeps its slot. Units beyond the slots are only counted.
class RevUvoduzuUnitRenderer : public Component {
public:
    static constexpr int DrawMeshInstancesMaxBatch = 1023;
    static constexpr int None = -1;

    int UnitCount() const { return _unitCount; }
    int UnitCountClamped() const {
        return _unitCount < DrawMeshInstancesMaxBatch ? _unitCount : DrawMeshInstancesMaxBatch;
    }
    bool IsDead() const { return _isDead; }
    Bounds Volume() const { return groupCollider->bounds(); }  // it reaches a little beyond the outermost

    void AddNewUnits(int count, bool playSfx);  // they spread from the middle
    void RemoveFurthestUnits(int count);
    enum class Removal { MayDie, Leaves };  // one that leaves goes in spite of preventDeath, and is no death
    void RemoveSpecificUnit(int unit, Removal removal = Removal::MayDie);
    void DropUndrawnUnits() { _unitCount = UnitCountClamped(); }
    void RepositionUnits();  // closes the gaps

    int UnitIDToFormationID(int unit) const { return _units[size_t(unit)].Slot; }
    int FormationIDToUnitID(int slot) const { return _slots[size_t(slot)].Unit; }  // or None
    Vec3 FormationPosition(int slot) const { return _slots[size_t(slot)].Place * _scale; }
    Vec3 UnitOffset(int unit) const { return _units[size_t(unit)].Offset; }
    Vec3 GetUnitWorldPosition(int unit) const { return object().position() + UnitOffset(unit); }
    int FindClosestUnitToPosition(Vec3 place, bool ignorePinned = false) const;  // or None
    std::vector<int> SlotsNearestTo(Vec3 place) const;                           // the occupied ones

    // Where a slot's unit stands instead, from the crowd's object. It glides back from there.
    const std::optional<Vec3>& OverriddenPosition(int slot) const { return _slots[size_t(slot)].Pin; }
    void Pin(int slot, Vec3 offset);
    void Unpin(int slot) { _slots[size_t(slot)].Pin.reset(); }

protected:
    void Awake() override;
    void LateUpdate() override;
    virtual void FurthestUnitRemoved(int) {}
    virtual void OnDeath() {}
    virtual bool AdjustPosition(int, Vec3&) const { return true; }  // of a unit in the world; false: it is not drawn
    virtual int CountToShow() { return _unitCount; }
    bool IsHemmedIn(int unit) const;
    float RandomValue(int unit) const { return _slots[size_t(unit)].Phase; }

    std::vector<Ref<ModelCopies>> _variants;  // each out of step with the others
    // Deep in a great crowd only heads and hats are seen, and no road. There a cheaper model stands in for each
    // variant, without a shadow.
    std::vector<Ref<ModelCopies>> _hemmedInVariants;
    Curve hemmedInByCount = 0;  // how many of the innermost slots that is
    Ref<ModelCopies> _shadows;
    Ref<Collider> groupCollider;  // a sphere, kept around the formation
    Ref<SceneObject> _counter;
    Ref<Label> counterLabel;
    float unitSeparation = 0.4f, unitRandomExtent = 0.05f, colliderBuffer = 1;
    Curve scaleByCount = 1;     // a great crowd must fit the road
    bool preventDeath = false;  // unit 0 stays
    float lerpSpeed = 10, maxLerpDistance = 10, unitWiggleSpeed = 1, unitWiggleMagnitude = 0.1f;

private:
    struct Slot {
        Vec3 Place;  // nearest to the middle first
        std::optional<Vec3> Pin;
        int Unit = None;
        size_t Variant = 0;
        float Phase = 0;
    };
    struct Unit {
        int Slot = None;
        Vec3 Offset;
    };
    void Seat(int unit, int slot);
    void FitToFormation();
    void PlaceUnits();
    void ShowCounter();

    std::array<Slot, DrawMeshInstancesMaxBatch> _slots;
    std::array<Unit, DrawMeshInstancesMaxBatch> _units;
    int _unitCount = 0, _shownCount = None, _hemmedInSlots = 0;
    bool _isDead = false, _hasChanged = false;
    float _scale = 1, _front = 0, _lastRow = 0;
};
