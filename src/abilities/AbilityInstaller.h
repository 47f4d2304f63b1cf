#pragma once

class Scope;

// Registers a level's ability services. Can be called before all other installers.
void InstallAbilities(Scope& scope);
