#include "tutorial/overlay/FTUETooltip.h"

#include <cmath>

#include "core/save/IPlayerDataService.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "engine/canvas/canvas.h"
#include "engine/data/content.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "tutorial/FTUEService.h"

CONTENT(FTUETooltip, _body, _tooltipOffsetRT, _tooltipStemRT, _tooltipText,
        _secondsDelayBeforeShowingAfterPreviousTooltip, _minimumSecondsShowTime, _safeMargin)

// Returns the seconds since the most recent bubble appeared. Returns INFINITY if there was none, or if it was hidden
// too soon to be read. Also returns INFINITY if the clock has been set back since, so that the next bubble need not
// wait for the clock to catch up.
double FTUETooltip::SecondsSinceShown() const {
    const int64_t now = _timeService->NowTicks();
    const bool isKnown = _lastShownTicks && *_lastShownTicks <= now;
    return isKnown ? TicksToSeconds(now - *_lastShownTicks) : INFINITY;
}

void FTUETooltip::ShowOnTarget(FTUEPlace place, FTUESoftReminderId id, Vec2 offset, TooltipPosition side, LocID text) {
    Hide();
    if (side == TooltipPosition::None) return;
    if (SecondsSinceShown() < _secondsDelayBeforeShowingAfterPreviousTooltip) {
        return logInfo("Not showing tooltip yet. Now: {}, Last: {}, Delay: {:g} seconds",
                       _timeService->Now().ToIsoText(), DateTime(*_lastShownTicks, DateTimeKind::Utc).ToIsoText(),
                       _secondsDelayBeforeShowingAfterPreviousTooltip);
    }
    _place = std::move(place);
    _id = id;
    _offset = offset;
    _side = side;
    _tooltipText->Set(text);
    LateUpdate();
}

void FTUETooltip::Hide() {
    FTUEService::ShowingFTUESoftReminder = std::nullopt;
    _side = TooltipPosition::None;
    _shownAt.reset();
    if (_hasBegun && SecondsSinceShown() < _minimumSecondsShowTime) _lastShownTicks.reset();
    _hasBegun = _isStamped = false;
    if (_body) _body->setActive(false);
}

void FTUETooltip::LateUpdate() {
    if (_side == TooltipPosition::None) return;
    if (_hasBegun && SecondsSinceShown() >= _minimumSecondsShowTime) {
        if (!_isStamped) Stamp();
        if (Pointer::current().held()) return Hide();
    }
    const auto point = _place();
    if (point == _shownAt) return;
    _shownAt = point;
    _body->setActive(point.has_value());
    if (!point) return;
    if (!_hasBegun) Begin();
    PlaceAt(*point);
}

// Called when the bubble first becomes visible. The minimum delay before the next bubble counts from here.
void FTUETooltip::Begin() {
    _hasBegun = true;
    FTUEService::ShowingFTUESoftReminder = _id;
    _lastShownTicks = _timeService->NowTicks();
}

// Records in the save when the bubble appeared. Called once the player has had time to read the bubble.
void FTUETooltip::Stamp() {
    _isStamped = true;
    if (const auto stamps = _playerDataService->MainSection<FTUESoftReminderSaveData>())
        stamps->TooltipShowTimes[_id] = _lastShownTicks;
}

void FTUETooltip::PlaceAt(Vec2 point) {
    object().setPosition({point.x, point.y, 0});
    _tooltipOffsetRT->layOut();
    const bool isUpright = _side == TooltipPosition::Above || _side == TooltipPosition::Below;
    Vec2 away = (isUpright ? Vec2{0, 1} : Vec2{1, 0}) *
                (_side == TooltipPosition::Above || _side == TooltipPosition::Right ? 1.f : -1.f);
    const Vec2 reach = _offset + _tooltipOffsetRT->size() / 2;
    // Without enough room on this side, the bubble would cover its target, so it flips to the other side.
    if (dot(ShiftIntoSafeArea(away * reach), away) < 0) away = -away;
    _tooltipOffsetRT->setAnchoredPosition(away * reach + ShiftIntoSafeArea(away * reach));
    _tooltipStemRT->setAnchoredPosition(away * _offset);
    _tooltipStemRT->object().setLocalRotation(Quat::fromEuler({0, 0, isUpright ? 90 - 90 * away.y : -90 * away.x}));
}

// Returns the offset that would move a bubble centred at `middle` into the safe area.
Vec2 FTUETooltip::ShiftIntoSafeArea(Vec2 middle) const {
    const Rectangle &own = *object().rectangle(), &canvas = *object().parent()->rectangle();
    const Vec2 room = canvas.size() * (Vec2{0.5f, 0.5f} - _safeMargin) - _tooltipOffsetRT->size() / 2;
    const Vec2 place = canvas.toLocal(own.toScreen(middle)) - canvas.rect().center();
    return Vec2{std::min(std::max(place.x, -room.x), room.x), std::min(std::max(place.y, -room.y), room.y)} - place;
}
