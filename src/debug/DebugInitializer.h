#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class PlayerDataService;

// Makes the testers' console, with the pages of the application, if the account has the password.
class DebugInitializer : public LivingObject {
public:
    Task<> Start();

    bool DebugInitialised = false;  // true once it is known whether the account has the password
    bool DebugActivated = false;

private:
    void InitDebug();

    std::unique_ptr<Scope> _pages;
    Inject<Scope> _scope;
    Inject<PlayerDataService> _playerDataService;
};

// MiningGameDebugInitializer makes the testers' pages of a level, and MiniGameDebugInitializer those of a mini-game.
// Each is the last service of its scope, so that the pages are destroyed before the services that they use.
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
