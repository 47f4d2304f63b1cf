#pragma once

class Scope;

// The services of events and races, for a level: scope.join(InstallEvents).
void InstallEvents(Scope& scope);
void InstallBattlePass(Scope& scope);  // after the grid, on which its points and dare diris lie
