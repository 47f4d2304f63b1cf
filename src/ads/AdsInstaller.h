#pragma once

class Scope;

// Installs the income boosts and Vize Dozid in a level: scope.join(InstallAds).
void InstallAds(Scope& scope);
