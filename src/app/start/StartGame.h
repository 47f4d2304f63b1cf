#pragma once

class Scope;

// Starts the game in a program's scope, which already has the outside services.
void StartGame(Scope& program);
