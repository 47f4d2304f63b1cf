#pragma once
#include "analytics/api/SDKLauncher.h"
#include "backend/client/ServerService.h"
#include "core/util/NetworkCheck.h"
#include "outside/outside_game.h"
#include "support/log_recorder.h"

// The program with the services that the backend client needs.
struct BackendGame : OutsideGame {
    explicit BackendGame(const TemporaryFolder& data) : OutsideGame(data) {
        scope.service<NetworkCheck>();
        scope.service<SDKLauncher>();
    }
};
