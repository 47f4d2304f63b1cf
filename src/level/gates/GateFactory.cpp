#include "level/gates/GateFactory.h"

#include <algorithm>

#include "level/gates/GateModel.h"

GateInstance& GateFactory::CreateInstance(const GateGridObject& gridObject, SceneObject* object,
                                          const std::string& visualAddress) {
    auto* model = object ? object->get<GateModel>() : nullptr;
    if (model) model->Init(gridObject, visualAddress);
    GateInstance& gate = *_gates.emplace_back(std::make_unique<GateInstance>(gridObject, model));
    if (gridObject.IsFinalGate) _finalGate = &gate;
    return gate;
}

GateInstance* GateFactory::NextGate() const {
    GateInstance* next = nullptr;
    for (const auto& gate : _gates) {
        if (!gate->Opened() && (!next || gate->IdPos().z < next->IdPos().z)) next = gate.get();
    }
    return next;
}

GateInstance* GateFactory::TryGetGateAtPosition(GridVector cell) const {
    for (const auto& gate : _gates) {
        if (std::ranges::count(gate->OccupyingGridPositions(), cell)) return gate.get();
    }
    return nullptr;
}

std::vector<GridVector> GateFactory::GetAllGatePositions() const {
    std::vector<GridVector> positions;
    for (const auto& gate : _gates)
        positions.insert(std::ranges::upper_bound(positions, gate->IdPos().z, {}, &GridVector::z), gate->IdPos());
    return positions;
}

std::vector<GridVector> GateFactory::GetNextGatePositions() const {
    const GateInstance* next = NextGate();
    return next ? next->OccupyingGridPositions() : std::vector<GridVector>();
}
