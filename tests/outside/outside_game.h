#pragma once
#include <gtest/gtest.h>

#include "analytics/api/AnalyticsInitialized.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "outside/BackendClient.h"
#include "outside/LocalBackend.h"
#include "outside/OutsideServices.h"

// A game with the services around it, whose time goes with its frames unless it has a window. Made again on the same
// folder, it is the next start of the program.
struct OutsideGame {
    explicit OutsideGame(const TemporaryFolder& data, bool window = false)
        : options{.data = data.path(), .picture = window ? "" : "none"},
          preferences(data.path() + "/preferences.json") {
        scope.existing(options);
        scope.existing(preferences);
        AddOutsideServices(scope);
        AnalyticsInitialized::Initialized = true;  // most of these games have none to wait for
    }

    Game game;
    ProgramOptions options;
    Preferences preferences;
    Scope scope{"Root"};

    LocalBackend& backend() { return scope.get<LocalBackend>(); }

    // Lets frames pass until a task is done.
    template <class T>
    T wait(Task<T> task, double limit = 100) {
        for (double passed = 0; task.running() && passed < limit; passed += 0.1) game.frame(0.1);
        if (task.running()) throw Error("not done after {} s", limit);
        return task.result();
    }
};
