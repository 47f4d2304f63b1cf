#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class PlayerDataService;

// Sets the testers' console up, with the pages of the application, if the account has the password.
class DebugInitializer : public Living {
public:
    Task<> Start();

    bool DebugInitialised = false;  // the account has been looked at
    bool DebugActivated = false;

private:
    void InitDebug();

    std::unique_ptr<Scope> _pages;
    Inject<Scope> _scope;
    Inject<PlayerDataService> _playerDataService;
};

// Each makes the testers' pages of its mode. It is the last service of its scope, so that the pages end before what
// they use.
class MiningGameDebugInitializer : public Living {
public:
    MiningGameDebugInitializer();

private:
    std::unique_ptr<Scope> _pages;
};

class MiniGameDebugInitializer : public Living {
public:
    MiniGameDebugInitializer();

private:
    std::unique_ptr<Scope> _pages;
};
