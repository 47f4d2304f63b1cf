#pragma once
#include "analytics/SDKLauncher.h"
#include "backend/client/ServerService.h"
#include "core/shared/NetworkCheck.h"
#include "log_recorder.h"
#include "outside/outside_game.h"

// A game with all that its backend client needs.
struct BackendGame : OutsideGame {
    explicit BackendGame(const TemporaryFolder& data) : OutsideGame(data) {
        scope.service<NetworkCheck>();
        scope.service<SDKLauncher>();
    }
};
