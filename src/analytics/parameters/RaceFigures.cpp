#include "analytics/parameters/RaceFigures.h"

std::optional<CoopRaceFigures> CoopRaceFigures::OfLevel() { return std::nullopt; }
std::optional<BoneRaceFigures> BoneRaceFigures::OfLevel() { return std::nullopt; }
