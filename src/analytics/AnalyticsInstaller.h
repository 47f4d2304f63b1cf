#pragma once

class Scope;

// Registers the analytics services in the root scope.
void InstallAnalytics(Scope& scope);
