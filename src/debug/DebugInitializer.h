#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class PlayerDataService;

// Creates the debug console and its application-wide pages if the account has the debug password.
class DebugInitializer : public LivingObject {
public:
    Task<> Start();

    bool DebugInitialised = false;  // true once the debug password has been checked
    bool DebugActivated = false;

private:
    void InitDebug();

    std::unique_ptr<Scope> _pages;
    Inject<Scope> _scope;
    Inject<PlayerDataService> _playerDataService;
};

// MiningGameDebugInitializer creates the debug pages of a level, and MiniGameDebugInitializer those of a mini-game.
// Register each as the last service of its scope, so that the pages are destroyed before the services that they use.
class MiningGameDebugInitializer : public LivingObject {
public:
    MiningGameDebugInitializer();

private:
    std::unique_ptr<Scope> _pages;
};

class MiniGameDebugInitializer : public LivingObject {
public:
    MiniGameDebugInitializer();

private:
    std::unique_ptr<Scope> _pages;
};
