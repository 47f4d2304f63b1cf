#pragma once
#include <gtest/gtest.h>

#include "analytics/api/AnalyticsInitialized.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "outside/BackendClient.h"
#include "outside/LocalBackend.h"
#include "outside/OutsideServices.h"

// A game with the local stand-ins for external services. Its clock advances with the frames, or in real time if
// `window` is set. To simulate a restart of the program, create another one with the same folder.
struct OutsideGame {
    explicit OutsideGame(const TemporaryFolder& data, bool window = false)
        : options{.data = data.path(), .picture = window ? "" : "none"},
          preferences(data.path() + "/preferences.json") {
        scope.existing(options);
        scope.existing(preferences);
        AddOutsideServices(scope);
        AnalyticsInitialized::Initialized = true;  // so that services do not wait for analytics to start
    }

    Game game;
    ProgramOptions options;
    Preferences preferences;
    Scope scope{"Root"};

    LocalBackend& backend() { return scope.get<LocalBackend>(); }

    // Runs frames until the task is done, and returns its result. Throws after `limit` seconds of game time.
    template <class T>
    T wait(Task<T> task, double limit = 100) {
        for (double passed = 0; task.running() && passed < limit; passed += 0.1) game.frame(0.1);
        if (task.running()) throw Error("not done after {} s", limit);
        return task.result();
    }
};
