#pragma once

class Scope;

// What videos earn, for a level: scope.join(InstallAds).
void InstallAds(Scope& scope);
