#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/math/math.h"

// Knows where the units of a crowd stand. All places are relative to the crowd's middle.
//
// Each unit has a slot in a fixed formation, and glides to this slot unless it is pinned elsewhere. The ids of units
// can change: when a unit is removed, the last unit gets its id. So remember a unit by its slot, which only CloseGaps
// changes. Units for which there is no slot are only counted.
class CrowdFormation {
public:
    static constexpr int Slots = 1023;
    static constexpr int None = -1;

    void Lay(float separation, float disorder);  // lays the slots, the nearest to the middle first
    void SetScale(float scale) { _scale = scale; }

    int Count() const { return _count; }
    int Placed() const { return _count < Slots ? _count : Slots; }
    void Add(int count);    // the new units spread from the middle
    void Remove(int unit);  // if there are units without a slot, one of them goes instead
    void RemoveUnplaced(int count) { _count -= count; }
    void CloseGaps();

    int SlotOf(int unit) const { return _units[size_t(unit)].Slot; }
    int UnitIn(int slot) const { return _slots[size_t(slot)].Unit; }  // or None
    Vec3 PlaceOf(int slot) const { return _slots[size_t(slot)].Place * _scale; }
    Vec3 OffsetOf(int unit) const { return _units[size_t(unit)].Offset; }  // where the unit is now
    // Returns the nearest unit whose id is `first` or higher, or None.
    int Nearest(Vec3 offset, bool ignorePinned = false, int first = 0) const;
    std::vector<int> SlotsFrom(Vec3 offset) const;  // the occupied slots, the nearest first

    // A pinned unit stands at its pin and not in its slot. Once it is unpinned, it glides back.
    const std::optional<Vec3>& PinOf(int slot) const { return _slots[size_t(slot)].Pin; }
    void Pin(int slot, Vec3 offset);
    void Unpin(int slot) { _slots[size_t(slot)].Pin.reset(); }

    // The extent of the occupied slots, the crowd's middle included, before they are scaled.
    struct Extent {
        int Outermost = 0;
        Vec3 Low, High;
    };
    Extent Measure() const;
    bool TakeChange();  // whether other slots are occupied than at the last call

    void Glide(float share, float longestStep);  // moves each unit on by this share of its way to its slot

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
