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

// What a condition waits for, a step and its target must find again: they choose by the same rules. Each gives the
// first that fits, or null.

const BoxInstance* FindBox(const BoxFactory& boxes, RewardBoxTypes type, RewardTypes content);  // the newest
const BoxInstance* FindBoxInView(const BoxFactory& boxes);
const GateInstance* FindGateToOpen(const GateFactory& gates, const GateController& controller);  // in view
// A chest, or else a treat box.
const LevelGenericModel* FindChestInView(const LevelChestFactory& chests, const LevelTreatBoxFactory& treatBoxes);
const LevelChestInstance* FindMagicChest(const LevelChestFactory& chests);
bool HasPartner(const WorkerFactory& workers, const MovableMarkerInstanceBase& worker);  // with which it could merge
// One that is damaged, is being dug at, and will take at least so long. A tap on it offers a skip.
const ObstacleInstance* FindSlowObstacle(const ObstacleFactory& obstacles, float minutes);

using AcceptedBuildingStates = std::map<IncomeGeneratorStates, bool>;
bool Accepts(const AcceptedBuildingStates& states, const IncomeGeneratorInstance& building);
bool IsInViewOfCamera(const IncomeGeneratorInstance& building);
std::vector<IncomeGeneratorInstance*> BuildingsByRow(const IncomeGeneratorFactory& buildings);  // the nearest first
