#pragma once
#include <memory>

#include "engine/base/living_object.h"
#include "level/gates/GateInstance.h"

class SceneObject;

// Makes and keeps the gates of the level, in the order of its layout. Lookups return null if there is no gate.
class GateFactory : public LivingObject {
public:
    // `object` is the gate's scene object. If it has a GateModel, that shows the visual.
    GateInstance& CreateInstance(const GateGridObject& gridObject, SceneObject* object = nullptr,
                                 const std::string& visualAddress = "");

    int TotalGates() const { return int(_gates.size()); }
    GateInstance& operator[](int index) const { return *_gates[size_t(index)]; }
    const std::vector<std::unique_ptr<GateInstance>>& Gates() const { return _gates; }

    GateInstance* FinalGate() const { return _finalGate; }
    GateInstance* NextGate() const;  // Returns the nearest gate that is shut.
    GateInstance* TryGetGateAtPosition(GridVector cell) const;
    // Returns the first cell of each gate, the nearest gate first.
    std::vector<GridVector> GetAllGatePositions() const;
    std::vector<GridVector> GetNextGatePositions() const;  // Returns all cells of the next gate.

private:
    std::vector<std::unique_ptr<GateInstance>> _gates;
    GateInstance* _finalGate = nullptr;
};
