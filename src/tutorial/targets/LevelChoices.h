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

// Conditions, steps and targets share these functions, so that they pick the same objects in the level. The Find
// functions return null if nothing matches.

const BoxInstance* FindBox(const BoxFactory& boxes, RewardBoxTypes type, RewardTypes content);  // the newest such box
const BoxInstance* FindBoxInView(const BoxFactory& boxes);
const GateInstance* FindGateToOpen(const GateFactory& gates, const GateController& controller);  // only gates in view
// Returns a chest in view or, if there is none, a treat box in view.
const LevelGenericModel* FindChestInView(const LevelChestFactory& chests, const LevelTreatBoxFactory& treatBoxes);
const LevelChestInstance* FindMagicChest(const LevelChestFactory& chests);
// Returns whether there is another worker of the same level.
bool HasPartner(const WorkerFactory& workers, const MovableMarkerInstanceBase& worker);
// Returns a damaged obstacle that workers are digging at, and that will take at least `minutes` more. The player can
// tap such an obstacle to skip the time.
const ObstacleInstance* FindSlowObstacle(const ObstacleFactory& obstacles, float minutes);

using AcceptedBuildingStates = std::map<IncomeGeneratorStates, bool>;
bool Accepts(const AcceptedBuildingStates& states, const IncomeGeneratorInstance& building);
bool IsInViewOfCamera(const IncomeGeneratorInstance& building);
std::vector<IncomeGeneratorInstance*> BuildingsByRow(const IncomeGeneratorFactory& buildings);  // the nearest row first
