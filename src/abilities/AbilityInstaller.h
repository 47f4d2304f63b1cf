#pragma once

class Scope;

// Gives a level its abilities. Those of its services that are made at once need nothing else of the level, so
// this may be called before all other installers.
void InstallAbilities(Scope& scope);
