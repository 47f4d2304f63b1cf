#pragma once
#include "presentation/api/WorldSpaceViews.h"

// The badge that shows the level of a marker: of a worker, the pet or a dare diri.
class IMovableMarkerView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetBackgroundUI(bool isSpecial) = 0;
    virtual void RefreshLevel(int levelIndex) = 0;
    virtual void ShowLevelUp() = 0;
    virtual void ShowNextLevelUp(bool show) = 0;  // Shows or hides the level that a merge would give.

protected:
    ~IMovableMarkerView() = default;
};
