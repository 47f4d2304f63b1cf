#pragma once
#include "presentation/api/WorldSpaceViews.h"

// The badge that shows the level of a worker, the pet or a bomb (Dare Diri).
class IMovableMarkerView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetBackgroundUI(bool isSpecial) = 0;
    virtual void RefreshLevel(int levelIndex) = 0;
    virtual void ShowLevelUp() = 0;
    virtual void ShowNextLevelUp(bool show) = 0;  // Shows or hides the level that would result from a merge.

protected:
    ~IMovableMarkerView() = default;
};
