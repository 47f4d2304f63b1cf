#pragma once

class Scope;

// Registers the services outside the game, as far as this device can stand in for them. They need ProgramOptions.
void AddOutsideServices(Scope& scope);
