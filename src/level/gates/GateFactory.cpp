#include "level/gates/GateFactory.h"

#include <algorithm>

#include "level/layout/LevelObjectFactory.h"

void GateFactory::CreateInstance(const GateGridObject& gate, SceneObject& object, const std::string& visualElement,
                                 bool) {
    const auto next = std::ranges::upper_bound(_gates, gate.IdPos.z, {}, [](auto* each) { return each->IdPos.z; });
    _gates.insert(next, &gate);
    _levelObjectFactory->SpawnVisualElement(object, visualElement);
}

std::vector<GridVector> GateFactory::GetAllGatePositions() const {
    std::vector<GridVector> positions;
    for (const GateGridObject* gate : _gates) positions.push_back(gate->IdPos);
    return positions;
}

std::vector<GridVector> GateFactory::GetNextGatePositions() const {
    return _gates.empty() ? std::vector<GridVector>() : _gates.front()->GetOccupyingGridPositions();
}
