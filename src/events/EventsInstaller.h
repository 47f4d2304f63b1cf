#pragma once

class Scope;

// Registers the services for events and races in the scope of a level.
void InstallEvents(Scope& scope);
void InstallBattlePass(Scope& scope);  // needs the services of the level grid
