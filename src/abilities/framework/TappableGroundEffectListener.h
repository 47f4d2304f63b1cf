#pragma once
#include "abilities/framework/AbilityPersistentListener.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/MarkerMessages.h"

// Looks after an effect that waits on a cell until the player taps the cell or puts a worker or the like there, or
// until one is pushed there. The effect has no object of its own: it adds its look to whatever lies on the cell, and
// takes the taps on that. The ability needs a SystemPriority and a VisualModelAddress.
template <class TAbility, class TLevelData>
class TappableGroundEffectListener : public TypedAbilityPersistentListener<TAbility, TLevelData> {
public:
    TappableGroundEffectListener() {
        this->on([this](const RequestLevelObjectInteractionEvent& tap) {
            if (!IsReadyAt(tap.IdPos)) return;
            publish(RequestedLevelObjectInteractionEvent{Priority(),
                                                         this->callback([this, cell = tap.IdPos] { SetOff(cell); })});
        });
        this->on([this](const RequestLevelObjectVisualsEvent& request) {
            if (!IsShownAt(request.IdPos)) return;
            publish(RequestedLevelObjectVisualsEvent{Priority(), this->_abilityData->VisualModelAddress.Address,
                                                     DisplayType::Additive});
        });
        this->on([this](const OnMarkerPlacedByPlayerEvent& placed) { SetOffIfReady(placed.PlacementPos); });
        this->on([this](const MarkerDisplacedEvent& pushed) { SetOffIfReady(pushed.Pos); });
        this->on([this](const RequestPositionOfInterestEvent& request) {
            if (Claims(request.Pos)) publish(RequestedPositionOfInterestEvent{Priority(), typeName<TAbility>()});
        });
    }

protected:
    virtual bool IsReadyAt(GridVector cell) const = 0;
    virtual bool IsShownAt(GridVector cell) const { return IsReadyAt(cell); }
    // Tells whether other effects should keep off the cell.
    virtual bool Claims(GridVector cell) const { return IsReadyAt(cell); }
    virtual void SetOff(GridVector cell) = 0;

    static bool IsClaimedByAnybody(GridVector cell) {
        return ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{cell}).has_value();
    }

private:
    void SetOffIfReady(GridVector cell) {
        if (IsReadyAt(cell)) SetOff(cell);
    }
    int Priority() const { return this->_abilityData->SystemPriority; }
};
