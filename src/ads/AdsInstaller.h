#pragma once

class Scope;

// Installs the services of the income boosts and of the king (Vize Dozid) in a level: scope.join(InstallAds).
void InstallAds(Scope& scope);
