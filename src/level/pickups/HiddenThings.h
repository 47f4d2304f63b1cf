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

// Whoever stands before a pickup or a box hides it. Now and then it hops up behind him, so that the player finds it; a
// tap on him takes it.
class HiddenThings : public Living {
public:
    HiddenThings() { run(HopNowAndThen()); }
    ~HiddenThings() override { end(); }

    // Whoever taps where a hidden thing hops up means that thing, and not what the tap would open behind it. True when
    // the thing was taken.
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
