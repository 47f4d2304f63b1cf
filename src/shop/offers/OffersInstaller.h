#pragma once

class Scope;

void InstallOffers(Scope& scope);  // of a level
