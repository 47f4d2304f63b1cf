#pragma once
#include "core/startup/GameModeMessages.h"
#include "engine/scope.h"
#include "engine/task.h"

// Runs one mini-game. There are none yet: the next level follows at once.
class MiniGameService : public Living, public Startable {
public:
    static void BuildScope(Scope& scope, const MiniGameSourceData&) { scope.eager<MiniGameService>(); }
    void Start() override { publish(LoadMiningGameEvent()); }
};
