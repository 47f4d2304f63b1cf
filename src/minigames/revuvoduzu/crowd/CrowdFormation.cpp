#include "minigames/revuvoduzu/crowd/CrowdFormation.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "core/util/Random.h"
#include "core/util/Vectors.h"

static float SquaredOnGround(Vec3 way) { return way.x * way.x + way.z * way.z; }

void CrowdFormation::Lay(float separation, float disorder) {
    static constexpr int side = 32;
    const auto jitter = [=] { return GameRandom->Range(-disorder, disorder); };
    std::vector<Vec3> places;
    for (int column = -side / 2; column < side / 2; ++column) {
        for (int row = -side / 2; row < side / 2; ++row) {
            const float x = float(column) + (row % 2 ? 0.5f : 0);
            places.push_back({separation * x + jitter(), 0, separation * float(row) + jitter()});
        }
    }
    std::ranges::sort(places, {}, SquaredOnGround);
    for (size_t i = 0; i < _slots.size(); ++i) _slots[i].Place = places[i];
}

void CrowdFormation::Seat(int unit, int slot) {
    _units[size_t(unit)].Slot = slot;
    _slots[size_t(slot)].Unit = unit;
    _hasChanged = true;
}

void CrowdFormation::Add(int count) {
    for (int slot = 0; count > 0 && _count < Slots; ++slot) {
        if (UnitIn(slot) != None) continue;
        _units[size_t(_count)].Offset = {};
        Seat(_count++, slot);
        --count;
    }
    _count += std::max(0, count);
}

void CrowdFormation::Remove(int unit) {
    const int slot = SlotOf(unit);
    Unpin(slot);
    if (_count > Slots) return RemoveUnplaced(1);
    const Unit last = _units[size_t(--_count)];
    _units[size_t(unit)] = last;
    Seat(unit, last.Slot);
    _slots[size_t(slot)].Unit = None;
}

void CrowdFormation::CloseGaps() {
    int free = 0;
    for (int slot = Slots - 1; slot >= Placed(); --slot) {
        const int unit = std::exchange(_slots[size_t(slot)].Unit, None);
        if (unit == None) continue;
        while (UnitIn(free) != None) ++free;
        Seat(unit, free);
    }
}

void CrowdFormation::Pin(int slot, Vec3 offset) {
    _slots[size_t(slot)].Pin = offset;
    _units[size_t(UnitIn(slot))].Offset = offset;
}

int CrowdFormation::Nearest(Vec3 offset, bool ignorePinned, int first) const {
    int nearest = None;
    float least = std::numeric_limits<float>::max();
    for (int unit = first; unit < Placed(); ++unit) {
        const float distance = SquaredOnGround(OffsetOf(unit) - offset);
        if (distance >= least || (ignorePinned && PinOf(SlotOf(unit)))) continue;
        least = distance;
        nearest = unit;
    }
    return nearest;
}

std::vector<int> CrowdFormation::SlotsFrom(Vec3 offset) const {
    std::vector<int> slots;
    for (int unit = 0; unit < Placed(); ++unit) slots.push_back(SlotOf(unit));
    std::ranges::sort(slots, {}, [&](int slot) { return SquaredOnGround(PlaceOf(slot) - offset); });
    return slots;
}

CrowdFormation::Extent CrowdFormation::Measure() const {
    Extent extent;
    for (int unit = 0; unit < Placed(); ++unit) {
        const int slot = SlotOf(unit);
        const Vec3 place = _slots[size_t(slot)].Place;
        extent.Outermost = std::max(extent.Outermost, slot);
        extent.Low = {std::min(extent.Low.x, place.x), 0, std::min(extent.Low.z, place.z)};
        extent.High = {std::max(extent.High.x, place.x), 0, std::max(extent.High.z, place.z)};
    }
    return extent;
}

bool CrowdFormation::TakeChange() { return std::exchange(_hasChanged, false); }

void CrowdFormation::Glide(float share, float longestStep) {
    for (int id = 0; id < Placed(); ++id) {
        Unit& unit = _units[size_t(id)];
        if (!PinOf(unit.Slot))
            unit.Offset = LerpWithDistanceControl(unit.Offset, PlaceOf(unit.Slot), share, longestStep);
    }
}
