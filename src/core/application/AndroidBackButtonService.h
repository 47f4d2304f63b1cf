#pragma once
#include "engine/base/scope.h"

class TimeService;

// Calls OnBackButtonUsed when the back key (Escape) is pressed while the level clock runs, unless a canvas in front of
// the game catches the key.
class AndroidBackButtonService : public LivingObject {
public:
    AndroidBackButtonService();

    Callback<> OnBackButtonUsed;

private:
    Inject<TimeService> _timeService;
};
