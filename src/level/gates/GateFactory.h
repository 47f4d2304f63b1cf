#pragma once
#include <memory>

#include "engine/base/living.h"
#include "level/gates/GateInstance.h"

class SceneObject;

// The gates of the level, in the order of its layout. Lookups answer null where there is none.
class GateFactory : public Living {
public:
    // `object` is what was spawned for it; it may have a GateModel, which then shows the visual.
    GateInstance& CreateInstance(const GateGridObject& gridObject, SceneObject* object = nullptr,
                                 const std::string& visualAddress = "");

    int TotalGates() const { return int(_gates.size()); }
    GateInstance& operator[](int index) const { return *_gates[size_t(index)]; }
    const std::vector<std::unique_ptr<GateInstance>>& Gates() const { return _gates; }

    GateInstance* FinalGate() const { return _finalGate; }
    GateInstance* NextGate() const;  // the nearest one that is shut
    GateInstance* TryGetGateAtPosition(GridVector cell) const;
    std::vector<GridVector> GetAllGatePositions() const;   // the first cell of each, the nearest first
    std::vector<GridVector> GetNextGatePositions() const;  // all cells of the next one

private:
    std::vector<std::unique_ptr<GateInstance>> _gates;
    GateInstance* _finalGate = nullptr;
};
