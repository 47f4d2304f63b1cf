#include "minigames/revuvoduzu/crowd/RevUvoduzuUnitRenderer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "core/util/Random.h"
#include "core/util/Vectors.h"
#include "engine/canvas/label.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "engine/world/model_copies.h"
#include "minigames/api/RevUvoduzuMessages.h"

CONTENT(RevUvoduzuUnitRenderer, _variants, _hemmedInVariants, hemmedInByCount, _shadows, groupCollider, _counter,
        counterLabel, unitSeparation, unitRandomExtent, colliderBuffer, scaleByCount, preventDeath, lerpSpeed,
        maxLerpDistance, unitWiggleSpeed, unitWiggleMagnitude)

static constexpr int formationSide = 32;

static float SquaredOnGround(Vec3 way) { return way.x * way.x + way.z * way.z; }

void RevUvoduzuUnitRenderer::Awake() {
    const auto jitter = [this] { return GameRandom->Range(-unitRandomExtent, unitRandomExtent); };
    std::vector<Vec3> places;
    for (int column = -formationSide / 2; column < formationSide / 2; ++column) {
        for (int row = -formationSide / 2; row < formationSide / 2; ++row) {
            const float x = float(column) + (row % 2 ? 0.5f : 0);
            places.push_back({unitSeparation * x + jitter(), 0, unitSeparation * float(row) + jitter()});
        }
    }
    std::ranges::sort(places, {}, SquaredOnGround);
    for (size_t i = 0; i < _slots.size(); ++i) {
        _slots[i] = {.Place = places[i],
                     .Variant = size_t(GameRandom->NextInt(int(_variants.size()))),
                     .Phase = GameRandom->NextFloat()};
    }
}

void RevUvoduzuUnitRenderer::Seat(int unit, int slot) {
    _units[size_t(unit)].Slot = slot;
    _slots[size_t(slot)].Unit = unit;
    _hasChanged = true;
}

void RevUvoduzuUnitRenderer::AddNewUnits(int count, bool playSfx) {
    if (playSfx) publish(MCCrowdExpandSFXEvent());
    for (int slot = 0; count > 0 && _unitCount < DrawMeshInstancesMaxBatch; ++slot) {
        if (FormationIDToUnitID(slot) != None) continue;
        _units[size_t(_unitCount)].Offset = {};
        Seat(_unitCount++, slot);
        --count;
    }
    _unitCount += std::max(0, count);
}

void RevUvoduzuUnitRenderer::RemoveFurthestUnits(int count) {
    publish(MCCrowdContractSFXEvent());
    // The undrawn go first. The outermost of those that are seen only show it.
    const int undrawn = std::clamp(count, 0, _unitCount - UnitCountClamped());
    _unitCount -= undrawn;
    count -= undrawn;
    for (int i = 1; i <= std::min(undrawn, DrawMeshInstancesMaxBatch); ++i)
        FurthestUnitRemoved(FormationIDToUnitID(DrawMeshInstancesMaxBatch - i));

    for (int slot = DrawMeshInstancesMaxBatch - 1; slot >= 0 && count > 0; --slot) {
        const int unit = FormationIDToUnitID(slot);
        if (unit == None) continue;
        if (unit == 0 && preventDeath) break;
        FurthestUnitRemoved(unit);
        RemoveSpecificUnit(unit);
        --count;
    }
}

void RevUvoduzuUnitRenderer::RemoveSpecificUnit(int unit, Removal removal) {
    const int slot = UnitIDToFormationID(unit);
    Unpin(slot);
    if (_unitCount > DrawMeshInstancesMaxBatch) {
        --_unitCount;
        return;
    }
    if (unit == 0 && preventDeath && removal == Removal::MayDie) return;
    const Unit last = _units[size_t(--_unitCount)];
    _units[size_t(unit)] = last;
    Seat(unit, last.Slot);
    _slots[size_t(slot)].Unit = None;
    if (_unitCount == 0 && removal == Removal::MayDie && !std::exchange(_isDead, true)) OnDeath();
}

void RevUvoduzuUnitRenderer::RepositionUnits() {
    int free = 0;
    for (int slot = DrawMeshInstancesMaxBatch - 1; slot >= UnitCountClamped(); --slot) {
        const int unit = std::exchange(_slots[size_t(slot)].Unit, None);
        if (unit == None) continue;
        while (FormationIDToUnitID(free) != None) ++free;
        Seat(unit, free);
    }
}

void RevUvoduzuUnitRenderer::Pin(int slot, Vec3 offset) {
    _slots[size_t(slot)].Pin = offset;
    _units[size_t(FormationIDToUnitID(slot))].Offset = offset;
}

int RevUvoduzuUnitRenderer::FindClosestUnitToPosition(Vec3 place, bool ignorePinned) const {
    const Vec3 offset = place - object().position();
    int closest = None;
    float least = std::numeric_limits<float>::max();
    for (int unit = 0; unit < UnitCountClamped(); ++unit) {
        const float distance = SquaredOnGround(UnitOffset(unit) - offset);
        if (distance >= least || (ignorePinned && OverriddenPosition(UnitIDToFormationID(unit)))) continue;
        least = distance;
        closest = unit;
    }
    return closest;
}

std::vector<int> RevUvoduzuUnitRenderer::SlotsNearestTo(Vec3 place) const {
    const Vec3 offset = place - object().position();
    std::vector<int> slots;
    for (int unit = 0; unit < UnitCountClamped(); ++unit) slots.push_back(UnitIDToFormationID(unit));
    std::ranges::sort(slots, {}, [&](int slot) { return SquaredOnGround(FormationPosition(slot) - offset); });
    return slots;
}

void RevUvoduzuUnitRenderer::LateUpdate() {
    if (std::exchange(_hasChanged, false)) FitToFormation();
    PlaceUnits();
    ShowCounter();
}

void RevUvoduzuUnitRenderer::FitToFormation() {
    // By the outermost slot and not by the count, or a crowd with gaps would swell as it loses units.
    int outermost = 0;
    Vec3 low, high;
    for (int unit = 0; unit < UnitCountClamped(); ++unit) {
        const int slot = UnitIDToFormationID(unit);
        const Vec3 place = _slots[size_t(slot)].Place;
        outermost = std::max(outermost, slot);
        low = {std::min(low.x, place.x), 0, std::min(low.z, place.z)};
        high = {std::max(high.x, place.x), 0, std::max(high.z, place.z)};
    }
    _scale = scaleByCount.at(float(outermost + 1));
    if (!_hemmedInVariants.empty()) _hemmedInSlots = int(hemmedInByCount.at(float(UnitCountClamped())));
    _lastRow = low.z + unitSeparation;
    _front = high.z * _scale;
    const Vec3 extents = (high - low) * (_scale / 2);
    groupCollider->setSphere((low + high) * (_scale / 2), std::max(extents.x, extents.z) + colliderBuffer);
}

bool RevUvoduzuUnitRenderer::IsHemmedIn(int unit) const {
    const int id = UnitIDToFormationID(unit);
    const Slot& slot = _slots[size_t(id)];
    return id < _hemmedInSlots && !slot.Pin && slot.Place.z > _lastRow;
}

void RevUvoduzuUnitRenderer::PlaceUnits() {
    for (const Ref<ModelCopies>& variant : _variants) variant->clear();
    for (const Ref<ModelCopies>& variant : _hemmedInVariants) variant->clear();
    _shadows->clear();
    const auto seconds = float(Game::current().frameTime()), now = float(Game::current().time());
    const Vec3 middle = object().position();
    Matrix matrix = Matrix::of({}, {}, {_scale, _scale, _scale});
    for (int id = 0; id < UnitCountClamped(); ++id) {
        Unit& unit = _units[size_t(id)];
        const Slot& slot = _slots[size_t(unit.Slot)];
        if (!slot.Pin) {
            unit.Offset = LerpWithDistanceControl(unit.Offset, slot.Place * _scale, seconds * lerpSpeed,
                                                  seconds * maxLerpDistance);
        }
        matrix.at = middle + unit.Offset;
        if (!slot.Pin) matrix.at.x += unitWiggleMagnitude * std::sin((now + slot.Phase) * unitWiggleSpeed);
        if (!AdjustPosition(id, matrix.at)) continue;
        if (IsHemmedIn(id)) {
            _hemmedInVariants[slot.Variant % _hemmedInVariants.size()]->add(matrix);
            continue;
        }
        _variants[slot.Variant]->add(matrix);
        matrix.at.y = 0;
        _shadows->add(matrix);
    }
}

void RevUvoduzuUnitRenderer::ShowCounter() {
    const Vec3 place = _counter->localPosition();
    const float share = std::min(1.f, lerpSpeed * float(Game::current().frameTime()));
    if (std::abs(_front - place.z) > 0.01f) _counter->setLocalPosition(lerp(place, {0, 0, _front}, share));
    _counter->setActive(_unitCount > 0);
    const int count = CountToShow();
    if (count != std::exchange(_shownCount, count)) counterLabel->setText(format("{}", count));
}
