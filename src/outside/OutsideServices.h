#pragma once

class Scope;

// Registers the services that know this device, and the local stand-ins for services outside the game. The scope must
// already have ProgramOptions.
void AddOutsideServices(Scope& scope);
