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

// A worker, pet or dare diri that stands before a pickup or a box hides it. Now and then the hidden thing hops up, so
// that the player finds it. A tap on whoever hides it takes the thing.
class HiddenThings : public Living {
public:
    HiddenThings() { run(HopNowAndThen()); }
    ~HiddenThings() override { end(); }

    // Takes a hidden thing if the finger is where it hops up. Returns true if it was taken: the tap then opens nothing
    // else.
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
