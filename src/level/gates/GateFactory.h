#pragma once
#include <memory>

#include "engine/base/living_object.h"
#include "level/gates/GateInstance.h"

class SceneObject;

// Creates and owns the level's gates, in the order of the layout. Lookups return null if there is no such gate.
class GateFactory : public LivingObject {
public:
    // `object` is the gate's scene object. Its GateModel, if there is one, shows the visuals at `visualAddress`.
    GateInstance& CreateInstance(const GateGridObject& gridObject, SceneObject* object = nullptr,
                                 const std::string& visualAddress = "");

    int TotalGates() const { return int(_gates.size()); }
    GateInstance& operator[](int index) const { return *_gates[size_t(index)]; }
    const std::vector<std::unique_ptr<GateInstance>>& Gates() const { return _gates; }

    GateInstance* FinalGate() const { return _finalGate; }
    GateInstance* NextGate() const;  // Returns the nearest closed gate.
    GateInstance* TryGetGateAtPosition(GridVector cell) const;
    // Returns the IdPos of each gate, nearest gate first.
    std::vector<GridVector> GetAllGatePositions() const;
    std::vector<GridVector> GetNextGatePositions() const;  // Returns all cells of the next gate.

private:
    std::vector<std::unique_ptr<GateInstance>> _gates;
    GateInstance* _finalGate = nullptr;
};
