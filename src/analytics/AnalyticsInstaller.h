#pragma once

class Scope;

// Registers all that reports, in the root scope.
void InstallAnalytics(Scope& scope);
