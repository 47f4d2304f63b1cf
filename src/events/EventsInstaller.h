#pragma once

class Scope;

// Registers the services of events and races for a level: scope.join(InstallEvents).
void InstallEvents(Scope& scope);
void InstallBattlePass(Scope& scope);  // needs the grid, on which the pass's points and dare diris lie
