#pragma once

struct SaveData;

// Clamps the numbers of a loaded save to ranges that the game can handle, because even a well-formed file may contain
// any number. Values that a player can reach by playing do not change.
void BringIntoRange(SaveData& save);
