#pragma once

class Scope;

// Starts the game. The program's scope must already have the outside services, such as the backend (src/outside).
void StartGame(Scope& program);
