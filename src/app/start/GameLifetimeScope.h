#pragma once

class Scope;

// Registers the services that live as long as the application. Levels and mini-games run in a child scope; see
// GameController.
struct GameLifetimeScope {
    static void Configure(Scope& scope);
};
