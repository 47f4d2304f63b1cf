#pragma once
#include <map>
#include <vector>

#include "core/types/RewardTypes.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/pickups/LevelChestFactory.h"

class BoxFactory;
class GateController;
class GateFactory;
class GateInstance;
class IncomeGeneratorFactory;
class LevelTreatBoxFactory;
class MovableMarkerInstanceBase;
class ObstacleFactory;
class ObstacleInstance;
class WorkerFactory;
struct BoxInstance;

// The rules by which conditions, steps and targets choose a thing in the level, so that all of them mean the same
// thing. The Find functions return null when nothing fits.

const BoxInstance* FindBox(const BoxFactory& boxes, RewardBoxTypes type, RewardTypes content);  // the newest such box
const BoxInstance* FindBoxInView(const BoxFactory& boxes);
const GateInstance* FindGateToOpen(const GateFactory& gates, const GateController& controller);  // a gate in view
// Returns a chest or, if none is in view, a treat box.
const LevelGenericModel* FindChestInView(const LevelChestFactory& chests, const LevelTreatBoxFactory& treatBoxes);
const LevelChestInstance* FindMagicChest(const LevelChestFactory& chests);
// Tells whether the worker could merge with another.
bool HasPartner(const WorkerFactory& workers, const MovableMarkerInstanceBase& worker);
// Returns an obstacle that is damaged, is being dug at, and will take at least `minutes`. A tap on it offers a skip.
const ObstacleInstance* FindSlowObstacle(const ObstacleFactory& obstacles, float minutes);

using AcceptedBuildingStates = std::map<IncomeGeneratorStates, bool>;
bool Accepts(const AcceptedBuildingStates& states, const IncomeGeneratorInstance& building);
bool IsInViewOfCamera(const IncomeGeneratorInstance& building);
std::vector<IncomeGeneratorInstance*> BuildingsByRow(const IncomeGeneratorFactory& buildings);  // the nearest first
