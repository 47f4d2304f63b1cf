#pragma once

class Scope;

void InstallOffers(Scope& scope);  // registers the services of offers for a level
