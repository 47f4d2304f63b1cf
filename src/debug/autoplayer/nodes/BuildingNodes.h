#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

class IncomeGeneratorFactory;

// A node that does something to one building: the first in the factory's order that it wants and that none outranks.
class AutoPlayerBuildingNode : public AutoPlayerNode {
public:
    bool CanExecuteNode() override;

protected:
    virtual bool Wants(const IncomeGeneratorInstance& building) const = 0;
    virtual double Rank(const IncomeGeneratorInstance&) const { return 0; }

    Inject<IncomeGeneratorFactory> _buildings;
    Ref<IncomeGeneratorInstance> _building;
};
