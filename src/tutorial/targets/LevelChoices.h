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

// Conditions, steps and targets choose things in the level with these functions, so that all of them choose alike. The
// Find functions return null when nothing fits.

const BoxInstance* FindBox(const BoxFactory& boxes, RewardBoxTypes type, RewardTypes content);  // the newest such box
const BoxInstance* FindBoxInView(const BoxFactory& boxes);
const GateInstance* FindGateToOpen(const GateFactory& gates, const GateController& controller);  // a gate in view
// Returns a chest or, if none is in view, a treat box.
const LevelGenericModel* FindChestInView(const LevelChestFactory& chests, const LevelTreatBoxFactory& treatBoxes);
const LevelChestInstance* FindMagicChest(const LevelChestFactory& chests);
// Tells whether there is another worker with which the worker could merge.
bool HasPartner(const WorkerFactory& workers, const MovableMarkerInstanceBase& worker);
// Returns an obstacle that is damaged, is being dug at, and will take at least `minutes`. After a tap on such an
// obstacle, the player can skip the time.
const ObstacleInstance* FindSlowObstacle(const ObstacleFactory& obstacles, float minutes);

using AcceptedBuildingStates = std::map<IncomeGeneratorStates, bool>;
bool Accepts(const AcceptedBuildingStates& states, const IncomeGeneratorInstance& building);
bool IsInViewOfCamera(const IncomeGeneratorInstance& building);
std::vector<IncomeGeneratorInstance*> BuildingsByRow(const IncomeGeneratorFactory& buildings);  // the nearest first
