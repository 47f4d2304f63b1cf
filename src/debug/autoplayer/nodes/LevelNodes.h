#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

class GateController;
class GateFactory;

// Opens the first gate that is ready, and whose buildings are activated.
class AutoPlayerNode_ActivateGate : public AutoPlayerNode {
public:
    bool CanExecuteNode() override;
    void Act() override { _hands->OpenGate(*_gate); }

protected:
    const GateInstance* _gate = nullptr;  // gates last as long as their level

private:
    Inject<GateController> _gateController;
    Inject<GateFactory> _gates;
};
