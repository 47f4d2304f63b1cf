#pragma once
#include "engine/base/scope.h"

struct MiniGameSourceData;

// Runs one mini-game. There are none yet: the next level follows at once.
class MiniGameService : public Living, public Startable {
public:
    static void BuildScope(Scope& scope, const MiniGameSourceData& miniGame);
    void Start() override;
};
