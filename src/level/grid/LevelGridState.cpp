#include "level/grid/LevelGridState.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/LevelStateData.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "level/api/GateMessages.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/gates/CheckPointStatService.h"
#include "level/grid/LevelGridSettings.h"
#include "level/layout/LevelKit.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"

LevelGridState::LevelGridState() : _levelGridSettings(_configService->GetGlobalConfig<LevelGridSettings>()) {
    on(&LevelGridState::OnGridObjectChanged);
    on(&LevelGridState::OnGateOpened);
    on([this](const GetSaveDataEvent& sections) { _levelStateData = sections.GetSaveData<LevelStateData>(); });
    on([this](const SaveDataLoadedEvent&) {
        GridVector& base = _levelStateData->BaseGridPosition;
        // If the map has changed since the save, there may be no gate at the base's position any more.
        if (GetCheckpointIndex(base) < 0) base = {};
        MoveWorkerBase(base);
    });
}

void LevelGridState::OnGridObjectChanged(const GridObjectChangedEvent& change) {
    const std::vector<GridVector>& cells = change.occupyingPositions;
    if (cells.empty()) throw Error("GridObjectChangedEvent has no occupyingPositions set!");
    switch (change.type) {
        case GridObjectChangedEvent::Type::Spawned:
            if (!_occupied.ContainsAny(cells)) _occupied.Add(cells);
            break;
        case GridObjectChangedEvent::Type::Destroyed:
            for (const GridVector cell : cells) {
                _occupied.Remove(cell);
                AddFreeRow(cell.z);
            }
            break;
        case GridObjectChangedEvent::Type::SpawnPassable:
            _occupied.Remove(_base);
            _base = {};
            _base.Add(cells);
            for (const GridVector cell : cells) AddFreeRow(cell.z);
            break;
        case GridObjectChangedEvent::Type::Blocked:
            if (!_occupied.ContainsAny(cells)) _blocked.Add(cells);
            break;
    }
    _furthestOccupiedZ = _occupied.FurthestZ().value_or(_furthestOccupiedZ);
}

void LevelGridState::OnGateOpened(const GateOpenedEvent& gate) {
    if (gate.IsFinalGate) return;
    if (_levelStateData) _levelStateData->BaseGridPosition = gate.Pos;
    MoveWorkerBase(gate.Pos);
}

void LevelGridState::MoveWorkerBase(GridVector pos) {
    if (pos.z == 0) return _levelKit->ResetBasePosition();
    const int end = LevelGridShape::Columns - 1;
    std::vector<GridVector> cells;
    for (const int z : {pos.z, pos.z + 1}) {
        for (int x = 1; x < end; ++x) cells.push_back({x, z});
    }
    OnGridObjectChanged({GridObjectChangedEvent::Type::SpawnPassable, cells});
    OnGridObjectChanged({GridObjectChangedEvent::Type::Spawned, {{0, pos.z + 1}, {end, pos.z + 1}}});
    if (!_levelKit->BaseContainer) return;
    Vec3 place = _levelKit->BaseContainer->position();
    place.z = float(pos.z + 3);
    _levelKit->BaseContainer->setPosition(place);
}

void LevelGridState::AddFreeRow(int z) {
    _furthestUnOccupiedZ = _hasFreeRows ? std::max(_furthestUnOccupiedZ, z) : z;
    _hasFreeRows = true;
}

void LevelGridState::RegisterGatePositionGroup(std::vector<GridVector> gates) {
    _gates = std::move(gates);
    UpdateMaxPosition();
    UpdateAllFreeSpaces(true);
}

void LevelGridState::AddGateOpened(int gatesOpened) {
    _gatesOpened += gatesOpened;
    UpdateMaxPosition();
    UpdateAllFreeSpaces(false);
}

void LevelGridState::UpdateMaxPosition() {
    _maxOccupiedZ = _gatesOpened < int(_gates.size()) ? _gates[_gatesOpened].z : LastRow();
}

// Treats the rows up to the second closed gate as free, because the obstacles there will be cleared eventually.
void LevelGridState::UpdateAllFreeSpaces(bool checkWholeLevel) {
    const int gates = int(_gates.size());
    const int first = _gatesOpened >= 1 && !checkWholeLevel && _gatesOpened < gates ? _gates[_gatesOpened].z
                                                                                    : LevelGridShape::FirstRow;
    const int last = _gatesOpened + 1 < gates ? _gates[_gatesOpened + 1].z : _furthestOccupiedZ;
    const std::optional<int> occupied = _occupied.FurthestZ(last), blocked = _blocked.FurthestZ(last);
    const std::optional<int> taken = std::max(occupied, blocked);
    if (taken && *taken >= first) AddFreeRow(*taken);
    if (!_hasFreeRows) _furthestUnOccupiedZ = 1;
}

int LevelGridState::GetCheckpointIndex(GridVector gate) const {
    const auto found = std::ranges::find(_gates, gate);
    return found == _gates.end() ? -1 : int(found - _gates.begin());
}

int LevelGridState::MaxBaseOccupiedLimit() const {
    double limit = _checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointWumbleLimit,
                                                       _levelGridSettings.MaxBaseOccupiedCountLimit);
    limit = _treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxWumbleLimit, Truncate<int>(limit));
    const double cards = _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWumbleLimit).value_or(0);
    return Truncate<int>(limit) + Truncate<int>(cards);
}

int LevelGridState::TotalBaseOccupiedSlots() const {
    int slots = 0;
    for (const IGridBaseOccupiedGroup* group : _occupiedGroups) slots += group->TotalOccupiedBaseSlots();
    return slots;
}

bool LevelGridState::IsOccupiedBy(GroupType groups, GridVector pos) const {
    const auto isThere = [&](const IGridBaseOccupiedGroup* group) {
        return Contains(groups, group->GetGroupType()) && group->IsPositionOccupied(pos, -1, true);
    };
    return std::ranges::any_of(_occupiedGroups, isThere) || std::ranges::any_of(_temporaryOccupiedGroups, isThere);
}

MovableMarkerInstanceBase* LevelGridState::TryGetMarkerAt(GridVector pos, const LivingObject* except) const {
    for (const IGridBaseOccupiedGroup* group : _occupiedGroups) {
        if (MovableMarkerInstanceBase* marker = group->TryGetMarkerAt(pos, except)) return marker;
    }
    return nullptr;
}

bool LevelGridState::PositionOccupied(GridVector pos, int id, bool checkAll) const {
    return std::ranges::any_of(_occupiedGroups, [&](const IGridBaseOccupiedGroup* group) {
        return group->IsPositionOccupied(pos, id, checkAll);
    });
}
