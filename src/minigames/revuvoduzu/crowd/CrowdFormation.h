#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/math/math.h"

// Who stands where in a crowd. It knows no scene; all places are seen from the crowd's middle.
//
// Each unit has a slot of a fixed formation and glides to it, unless the slot is pinned elsewhere. Removing a unit
// gives the last one its id, so whoever must remember a unit keeps its slot. Units beyond the slots are only counted.
class CrowdFormation {
public:
    static constexpr int Slots = 1023;
    static constexpr int None = -1;

    void Lay(float separation, float disorder);  // the slots, the nearest to the middle first
    void SetScale(float scale) { _scale = scale; }

    int Count() const { return _count; }
    int Placed() const { return _count < Slots ? _count : Slots; }
    void Add(int count);    // they spread from the middle
    void Remove(int unit);  // as long as some are only counted, one of those goes instead
    void RemoveUnplaced(int count) { _count -= count; }
    void CloseGaps();

    int SlotOf(int unit) const { return _units[size_t(unit)].Slot; }
    int UnitIn(int slot) const { return _slots[size_t(slot)].Unit; }  // or None
    Vec3 PlaceOf(int slot) const { return _slots[size_t(slot)].Place * _scale; }
    Vec3 OffsetOf(int unit) const { return _units[size_t(unit)].Offset; }  // where it is by now
    int Nearest(Vec3 offset, bool ignorePinned = false,
                int first = 0) const;               // of the units from the first on, or None
    std::vector<int> SlotsFrom(Vec3 offset) const;  // the occupied ones, the nearest first

    // Where a slot's unit stands instead. It glides back from there.
    const std::optional<Vec3>& PinOf(int slot) const { return _slots[size_t(slot)].Pin; }
    void Pin(int slot, Vec3 offset);
    void Unpin(int slot) { _slots[size_t(slot)].Pin.reset(); }

    // Of the occupied slots, before the scale.
    struct Extent {
        int Outermost = 0;
        Vec3 Low, High;
    };
    Extent Measure() const;
    bool TakeChange();  // whether other slots are occupied than at the last call

    void Glide(float share, float longestStep);  // of the way to its slot, for each unit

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
