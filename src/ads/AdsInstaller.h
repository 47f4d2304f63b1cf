#pragma once

class Scope;

// Registers the services for income boosts and the king (Vize Dozid) in a level's scope: scope.install(InstallAds).
void InstallAds(Scope& scope);
