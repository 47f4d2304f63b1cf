#pragma once

struct SaveData;

// Brings the numbers of a loaded save into ranges with which the game can calculate. A file may be well-formed and
// still hold any number; what a player can reach by playing stays as it is.
void BringIntoRange(SaveData& save);
