#include "ads/api/AdPlacements.h"

#include "core/save/PlayerDataService.h"

std::string AdPlacements::GetPlacementID(const std::string& id) { return *PlayerDataService::InLTE ? "LTE_" + id : id; }
