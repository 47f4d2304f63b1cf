#pragma once

class Scope;

// Adds the services that live as long as the application. Levels and mini-games run in a scope below; see
// GameController.
struct GameLifetimeScope {
    static void Configure(Scope& scope);
};
