#pragma once
#include "engine/base/scope.h"

class TimeService;

// The back key, which is Escape here. It only counts while the level clock runs.
class AndroidBackButtonService : public Living {
public:
    AndroidBackButtonService();

    Callback<> OnBackButtonUsed;

private:
    Inject<TimeService> _timeService;
};
