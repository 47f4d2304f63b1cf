#pragma once

class Scope;

// Registers the services that report how the game is played, in the root scope.
void InstallAnalytics(Scope& scope);
