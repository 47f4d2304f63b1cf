#pragma once

struct SaveData;

// Brings the numbers of a loaded save into ranges in which the game can reckon with them. A file may be well-formed and
// still hold anything; what a player can reach by playing stays as it is.
void BringIntoRange(SaveData& save);
