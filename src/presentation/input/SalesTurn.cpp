#include "presentation/input/SalesTurn.h"

#include "core/save/PlayerLevels.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "engine/base/game.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"
#include "level/api/MarkerMessages.h"
#include "presentation/input/GameStateService.h"
#include "tutorial/api/FTUEMessages.h"

CONTENT(NewsSettings, MinutesBetween, MinutesBeforeAnEventEnds)

SalesTurn::SalesTurn() {
    on([this](const OnMarkerPlacedByPlayerEvent&) { _mustPlayOn = false; });
    on([this](const ProgramPaused&) { _mustPlayOn = true; });
    on([this](const GameStateUpdatedEvent&) { _freeSince = Game::current().time(); });
    on([this](const CompletedFTUEEvent&) { NoteNews(); });
}

void SalesTurn::Tick() {
    if (Pointer::current().isUsed()) _freeSince = Game::current().time();
}

bool SalesTurn::Take() {
    if (_mustPlayOn || !IsTimeForNews() || !IsQuietFor(Delay)) return false;
    if (_playerLevels->IsEventOver(TimeSpan::FromMinutes(_newsSettings->MinutesBeforeAnEventEnds))) return false;
    NoteNews();
    return _mustPlayOn = true;
}

void SalesTurn::NoteNews() { _lastNews = _timeService->Now(); }

// A clock that was set back keeps nothing away.
bool SalesTurn::IsTimeForNews() const {
    const double minutes = (_timeService->Now() - _lastNews).TotalMinutes();
    return minutes < 0 || minutes >= _newsSettings->MinutesBetween;
}

bool SalesTurn::IsQuietFor(double seconds) const {
    return _gameState->IsOnMainHudAndNotInteracting(true) && Game::current().time() - _freeSince >= seconds;
}
