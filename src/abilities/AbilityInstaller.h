#pragma once

class Scope;

// Gives a level its abilities. What is made at once needs nothing else of the level, so this may stand above it all.
void InstallAbilities(Scope& scope);
