#pragma once
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class BoxFactory;
class IGridStateInfoProvider;
class InputService;
class LevelChestFactory;
class LevelCurrencyFactory;
class LevelTreatBoxFactory;

// Makes pickups and boxes hop every few seconds while they are hidden behind a worker, the pet or a dare diri (bomb).
// The player can tap them at the height of the hop.
class HiddenPickupHints : public LivingObject {
public:
    HiddenPickupHints() { run(HopNowAndThen()); }
    ~HiddenPickupHints() override { end(); }

    // Taps the hidden object, if any, that hops under the finger. If this returns true, the caller must ignore the tap.
    static bool TakeUnderFinger();

private:
    Task<> HopNowAndThen();
    template <class Things>
    void HopIfHidden(const Things& things) const;
    bool IsHidden(GridVector cell) const;

    Inject<IGridStateInfoProvider> _grid;
    Inject<LevelCurrencyFactory> _currencies;
    Inject<LevelChestFactory> _chests;
    Inject<LevelTreatBoxFactory> _treatBoxes;
    Inject<BoxFactory> _boxes;
    Inject<InputService> _input;
};
