#pragma once
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "support/driver.h"

// These functions play the bone race and the team race. By default, a Driver's player has a bone race whose end is
// postponed at each level start.

inline JubbleBoneRaceService& boneRaceOf(const Driver& game) { return game.service<JubbleBoneRaceService>(); }
inline CoOpetitionRaceService& coopRaceOf(const Driver& game) { return game.service<CoOpetitionRaceService>(); }
JubbleBonesSaveData& savedBoneRace(const Driver& game);
CoOpRaceSaveData& savedCoopRace(const Driver& game);

void beginBoneCycle(Driver& game);  // starts a race of the usual length now
void bringPet(Driver& game);
TimeSpan petTimeLeft(const Driver& game);
// Sets the reward of each bone. Takes effect at the next level start.
void setTrack(Driver& game, const std::vector<int>& gemsOfEachBone);

void setRacePoints(Driver& game, int points);
void skipToRaceEnd(Driver& game);  // restarts the game a minute after the team race has ended

// Breaks the obstacles on the next gate and on the buildings in front of it, and activates the buildings.
void digToNextGate(Driver& game);
void openNextGate(Driver& game);            // calls digToNextGate(), then taps the gate and "Activate"
void leaveThroughOpenedGate(Driver& game);  // leaves once the final gate is open, and waits for the next level
void openAllCheckpoints(Driver& game);
