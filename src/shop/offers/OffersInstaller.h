#pragma once

class Scope;

void InstallOffers(Scope& scope);  // registers the offer services in a level's scope
