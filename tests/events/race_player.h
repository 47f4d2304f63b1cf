#pragma once
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "support/driver.h"

// Playing the two races. A Driver's player has a quiet bone race, whose end moves away at each start.

inline JubbleBoneRaceService& boneRaceOf(const Driver& game) { return game.service<JubbleBoneRaceService>(); }
inline CoOpetitionRaceService& coopRaceOf(const Driver& game) { return game.service<CoOpetitionRaceService>(); }
JubbleBonesSaveData& savedBoneRace(const Driver& game);
CoOpRaceSaveData& savedCoopRace(const Driver& game);

void beginBoneCycle(Driver& game);  // of the usual length, from now
void bringPet(Driver& game);
TimeSpan petTimeLeft(const Driver& game);
void setTrack(Driver& game, const std::vector<int>& gemsOfEachBone);  // from the next start on

void setRacePoints(Driver& game, int points);
void skipToRaceEnd(Driver& game);  // by a restart

// Breaks the next gate and the buildings before it, and sets those to work.
void digToNextGate(Driver& game);
void openNextGate(Driver& game);            // the same, and then by touches until "Activate" is tapped
void leaveThroughOpenedGate(Driver& game);  // after the last one, until the next level is free
void openAllCheckpoints(Driver& game);
