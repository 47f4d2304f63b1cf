#pragma once
#include "abilities/framework/AbilityPersistentListener.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/MarkerMessages.h"

// Base class for ground effects, such as a pile of shards. An effect is set off by a tap, or when a worker, the pet or
// a bomb moves onto its cell. The effect has no object of its own. It adds its model to the object on the cell, and
// handles taps on that object. TAbility needs the members SystemPriority and VisualModelAddress.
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
    // Returns whether this effect reserves the cell, so that other effects avoid it.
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
