#pragma once
#include "presentation/api/WorldSpaceViews.h"

// The badge over a marker.
class IMovableMarkerView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetBackgroundUI(bool isSpecial) = 0;
    virtual void RefreshLevel(int levelIndex) = 0;
    virtual void ShowLevelUp() = 0;
    virtual void ShowNextLevelUp(bool show) = 0;  // what a merge would make of it

protected:
    ~IMovableMarkerView() = default;
};
