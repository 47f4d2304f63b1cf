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

// Helps the player to find pickups and boxes that are hidden by a worker, the pet or a dare diri in front of them. Now
// and then a hidden thing hops up. A tap on the place where it hops takes the thing.
class HiddenPickupHints : public LivingObject {
public:
    HiddenPickupHints() { run(HopNowAndThen()); }
    ~HiddenPickupHints() override { end(); }

    // Takes a hidden thing if the finger is where it hops up. Returns true if a thing was taken. The tap must then open
    // nothing else.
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
