#pragma once

class Scope;

// Registers the services that know this device, and the stand-ins for those outside the game. They need ProgramOptions.
void AddOutsideServices(Scope& scope);
