#pragma once

class Scope;

// Registers the services for this device, such as its clock, and the local stand-ins for external services. The scope
// must already contain ProgramOptions.
void AddOutsideServices(Scope& scope);
