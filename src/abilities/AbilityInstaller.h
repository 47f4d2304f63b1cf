#pragma once

class Scope;

// Registers the services that a level needs for its abilities. This may be called before all other installers.
void InstallAbilities(Scope& scope);
