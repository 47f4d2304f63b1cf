#pragma once

class Scope;

// Gives a level the services that its abilities need. Those that are made with the level need no other service of the
// level, so this may be called before all other installers.
void InstallAbilities(Scope& scope);
