#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/math/math.h"

// Stores the positions of a crowd's units, relative to the crowd's centre.
//
// Each unit has a slot in a fixed formation, and moves towards this slot unless it is pinned elsewhere. Unit IDs are
// not stable: when a unit is removed, the last unit takes over its ID. To remember a unit, store its slot, which only
// CloseGaps changes. If there are more units than slots, the excess units are only counted.
class CrowdFormation {
public:
    static constexpr int Slots = 1023;
    static constexpr int None = -1;

    void Lay(float separation, float disorder);  // creates the slots, in order of their distance from the centre
    void SetScale(float scale) { _scale = scale; }

    int Count() const { return _count; }
    int Placed() const { return _count < Slots ? _count : Slots; }
    void Add(int count);    // new units start at the centre and spread out
    void Remove(int unit);  // if there are units without a slot, removes one of those instead
    void RemoveUnplaced(int count) { _count -= count; }
    void CloseGaps();

    int SlotOf(int unit) const { return _units[size_t(unit)].Slot; }
    int UnitIn(int slot) const { return _slots[size_t(slot)].Unit; }  // None if the slot is empty
    Vec3 PlaceOf(int slot) const { return _slots[size_t(slot)].Place * _scale; }
    Vec3 OffsetOf(int unit) const { return _units[size_t(unit)].Offset; }  // the unit's current position
    // Returns the unit nearest to `offset`, or None. Ignores units with an ID below `first`.
    int Nearest(Vec3 offset, bool ignorePinned = false, int first = 0) const;
    std::vector<int> SlotsFrom(Vec3 offset) const;  // the occupied slots, nearest first

    // A pinned unit stays at its pin instead of its slot. Once unpinned, it moves back to its slot.
    const std::optional<Vec3>& PinOf(int slot) const { return _slots[size_t(slot)].Pin; }
    void Pin(int slot, Vec3 offset);
    void Unpin(int slot) { _slots[size_t(slot)].Pin.reset(); }

    // The bounds of the occupied slots, before scaling. They always include the crowd's centre. Outermost is the
    // highest index of an occupied slot.
    struct Extent {
        int Outermost = 0;
        Vec3 Low, High;
    };
    Extent Measure() const;
    bool TakeChange();  // whether the occupied slots have changed since the previous call

    void Glide(float share, float longestStep);  // moves unpinned units this fraction of the way to their slots

private:
    struct Slot {
        Vec3 Place;
        std::optional<Vec3> Pin;
        int Unit = None;
    };
    struct Unit {
        int Slot = None;
        Vec3 Offset;
    };
    void Seat(int unit, int slot);

    std::array<Slot, Slots> _slots;
    std::array<Unit, Slots> _units;
    int _count = 0;
    float _scale = 1;
    bool _hasChanged = false;
};
