#pragma once

class Scope;

// Makes the first things of the game in a program's scope, which has the outside services already.
void StartGame(Scope& program);
