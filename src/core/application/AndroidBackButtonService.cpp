#include "core/application/AndroidBackButtonService.h"

#include "core/time/TimeService.h"
#include "engine/platform/events.h"

AndroidBackButtonService::AndroidBackButtonService() {
    on([this](const BackKeyPressed&) {
        if (_timeService->LevelClockRuns()) OnBackButtonUsed();
    });
}
