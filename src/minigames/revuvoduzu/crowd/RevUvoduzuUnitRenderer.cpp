#include "minigames/revuvoduzu/crowd/RevUvoduzuUnitRenderer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/util/Random.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_copies.h"
#include "minigames/api/RevUvoduzuMessages.h"

CONTENT(RevUvoduzuUnitRenderer, _variants, _hemmedInVariants, hemmedInByCount, _shadows, groupCollider, _counter,
        counterLabel, countsBehind, unitSeparation, unitRandomExtent, colliderBuffer, scaleByCount, preventDeath,
        lerpSpeed, maxLerpDistance, unitWiggleSpeed, unitWiggleMagnitude)

void RevUvoduzuUnitRenderer::Awake() {
    _formation.Lay(unitSeparation, unitRandomExtent);
    for (Look& look : _looks) look = {size_t(LooksRandom->NextInt(int(_variants.size()))), LooksRandom->NextFloat()};
}

void RevUvoduzuUnitRenderer::AddNewUnits(int count, bool playSfx) {
    if (playSfx) publish(MCCrowdExpandSFXEvent());
    _formation.Add(count);
}

void RevUvoduzuUnitRenderer::RemoveFurthestUnits(int count) {
    publish(MCCrowdContractSFXEvent());
    // Remove units without a slot first. They are not drawn, so their effects appear at the outermost drawn units.
    const int undrawn = std::clamp(count, 0, UnitCount() - _formation.Placed());
    _formation.RemoveUnplaced(undrawn);
    count -= undrawn;
    for (int i = 1; i <= std::min(undrawn, CrowdFormation::Slots); ++i)
        FurthestUnitRemoved(_formation.UnitIn(CrowdFormation::Slots - i));

    for (int slot = CrowdFormation::Slots - 1; slot >= 0 && count > 0; --slot) {
        const int unit = _formation.UnitIn(slot);
        if (unit == CrowdFormation::None) continue;
        if (unit == 0 && preventDeath) break;
        FurthestUnitRemoved(unit);
        RemoveSpecificUnit(unit);
        --count;
    }
}

void RevUvoduzuUnitRenderer::RemoveSpecificUnit(int unit, Removal removal) {
    const bool mustStay = unit == 0 && preventDeath && removal == Removal::MayDie;
    if (mustStay && UnitCount() <= CrowdFormation::Slots) return _formation.Unpin(_formation.SlotOf(unit));
    _formation.Remove(unit);
    if (UnitCount() == 0 && removal == Removal::MayDie && !std::exchange(_isDead, true)) OnDeath();
}

void RevUvoduzuUnitRenderer::LateUpdate() {
    if (_formation.TakeChange()) FitToFormation();
    const auto seconds = float(Game::current().frameTime());
    _formation.Glide(seconds * lerpSpeed, seconds * maxLerpDistance);
    DrawUnits();
    ShowCounter();
}

void RevUvoduzuUnitRenderer::FitToFormation() {
    // Scale by the outermost slot, not by the unit count. Otherwise, a crowd with gaps would grow as it loses units.
    const auto [outermost, low, high] = _formation.Measure();
    _scale = scaleByCount.at(float(outermost + 1));
    _formation.SetScale(_scale);
    if (!_hemmedInVariants.empty()) _hemmedInSlots = int(hemmedInByCount.at(float(_formation.Placed())));
    _lastRow = (low.z + unitSeparation) * _scale;
    _counterPlace = (countsBehind ? low : high).z * _scale;
    const Vec3 extents = (high - low) * (_scale / 2);
    groupCollider->setSphere((low + high) * (_scale / 2), std::max(extents.x, extents.z) + colliderBuffer);
}

bool RevUvoduzuUnitRenderer::IsHemmedIn(int unit) const {
    const int slot = _formation.SlotOf(unit);
    return slot < _hemmedInSlots && !_formation.PinOf(slot) && _formation.PlaceOf(slot).z > _lastRow;
}

void RevUvoduzuUnitRenderer::DrawUnits() {
    for (const Ref<ModelCopies>& variant : _variants) variant->clear();
    for (const Ref<ModelCopies>& variant : _hemmedInVariants) variant->clear();
    _shadows->clear();
    const auto now = float(Game::current().time());
    Matrix matrix = Matrix::of({}, {}, {_scale, _scale, _scale});
    for (int unit = 0; unit < _formation.Placed(); ++unit) {
        const Look& look = LookOf(unit);
        matrix.at = GetUnitWorldPosition(unit);
        if (!_formation.PinOf(_formation.SlotOf(unit)))
            matrix.at.x += unitWiggleMagnitude * std::sin((now + look.Phase) * unitWiggleSpeed);
        if (!AdjustPosition(unit, matrix.at)) continue;
        if (IsHemmedIn(unit)) {
            _hemmedInVariants[look.Variant % _hemmedInVariants.size()]->add(matrix);
            continue;
        }
        _variants[look.Variant]->add(matrix);
        matrix.at.y = 0;
        _shadows->add(matrix);
    }
}

void RevUvoduzuUnitRenderer::ShowCounter() {
    const Vec3 place = _counter->localPosition();
    const float share = std::min(1.f, lerpSpeed * float(Game::current().frameTime()));
    if (std::abs(_counterPlace - place.z) > 0.01f)
        _counter->setLocalPosition(lerp(place, {0, 0, _counterPlace}, share));
    _counter->setActive(UnitCount() > 0);
    const int count = CountToShow();
    if (count != std::exchange(_shownCount, count)) counterLabel->setText(format("{}", count));
}
