#include "level/layout/LevelBackgroundBillboard.h"

#include "level/api/MiningGameMessages.h"
#include "presentation/api/CelebrationMessages.h"

CONTENT(LevelBackgroundBillboard)

void LevelBackgroundBillboard::Awake() {
    _startingPosition = object().position();
    _startingEuler = object().rotation().euler();
    on([this](const LevelStartedEvent&) { StandUp(); });
    on([this](const PlayEndLevelCelebrationEvent&) { LieDown(); });
    on([this](const StoppedEndLevelCelebrationEvent&) { StandUp(); });
}

void LevelBackgroundBillboard::LieDown() {
    object().setPosition({_startingPosition.x, 0.5f, _startingPosition.z});
    object().setRotation(Quat::fromEuler({90, _startingEuler.y, _startingEuler.z}));
}

void LevelBackgroundBillboard::StandUp() {
    object().setPosition(_startingPosition);
    object().setRotation(Quat::fromEuler(_startingEuler));
}
