#include "collections/wumbles/StandingPlaces.h"

#include <algorithm>

#include "level/layout/LevelLayout.h"

static OrderedMap<ElementId, GridVector> NearestBells(const std::vector<StandingPlaces::Bell>& bells,
                                                      const StandingPlaces::Rules& rules) {
    OrderedMap<ElementId, GridVector> nearest;
    for (const auto& [wumble, cell] : bells) {
        const GridVector* known = nearest.Find(wumble);
        if (cell.z >= rules.FirstRow && cell.z <= rules.LastRow && (!known || cell.z < known->z))
            nearest[wumble] = cell;
    }
    return nearest;
}

StandingPlaces StandingPlaces::Of(const std::vector<Place>& places, const std::vector<Bell>& bells,
                                  const Rules& rules) {
    const OrderedMap<ElementId, GridVector> nearestBells = NearestBells(bells, rules);
    const int lastRow = rules.LastRow + (rules.IsLastSection ? 2 : 0);
    std::vector<int> free;
    for (int place = 0; place < int(places.size()); ++place) {
        const GridVector cell{int(places[place].Position.x), int(places[place].Position.z)};
        const bool hidesBell = std::ranges::any_of(
            nearestBells, [&](const auto& bell) { return bell.second == GridVector{cell.x, cell.z + 1}; });
        if (cell.z >= rules.FirstRow && cell.z <= lastRow && !hidesBell) free.push_back(place);
    }
    const auto distanceFrom = [&](Vec3 point) {
        return [&places, point](int place) { return length(places[place].Position - point); };
    };

    StandingPlaces standing;
    std::vector<int> kept;
    for (const auto& [wumble, cell] : nearestBells) {
        std::optional<int>& reserved = standing.Reserved[wumble];
        if (free.empty()) continue;
        reserved = std::ranges::min(free, {}, distanceFrom({float(cell.x), 1, float(cell.z)}));
        std::erase(free, *reserved);
        kept.push_back(*reserved);
    }

    std::vector<int> secondChoice;
    for (const int place : free) {
        const auto isTooNear = [&](float distance) { return distance < float(rules.Spacing); };
        if (std::ranges::any_of(kept, isTooNear, distanceFrom(places[place].Position))) continue;
        kept.push_back(place);
        (places[place].IsOutOfTheWay ? standing.Available : secondChoice).push_back(place);
    }
    for (const int place : secondChoice) {
        if (int(standing.Available.size()) < rules.MostWumbles) standing.Available.push_back(place);
    }
    return standing;
}

static bool IsWithin(GridVector cell, GridVector from, GridVector size) {
    return cell.x >= from.x && cell.x < from.x + size.x && cell.z >= from.z && cell.z < from.z + size.z;
}

bool IsMarkerOccupied(const LevelLayout& layout, GridVector cell) {
    const auto isAtBuilding = [&](const GridObject& building) {
        const auto [x, z] = building.IdPos;
        return IsWithin(cell, {x, z - building.Size.z}, {building.Size.x, 2 * building.Size.z});
    };
    const auto isAtGate = [&](const GateGridObject& gate) {
        return gate.IsFinalGate ? IsWithin(cell, gate.IdPos, gate.Size) : cell.z == gate.IdPos.z;
    };
    return std::ranges::any_of(layout.IncomeGenerators, isAtBuilding) || std::ranges::any_of(layout.Gates, isAtGate);
}
