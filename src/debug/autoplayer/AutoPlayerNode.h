#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "debug/autoplayer/IAutoPlayerActions.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

// One thing that the bot can do. The node decides, and IAutoPlayerActions carries it out. A node is made for one level,
// whose services it gets by Inject. It chooses its target anew at each CanExecuteNode, and Act follows at once: so no
// node acts on a target that is gone.
class AutoPlayerNode : public LivingObject {
public:
    virtual bool CanExecuteNode() = 0;  // chooses the target
    virtual void Act() = 0;             // begins the deed
    virtual Task<> ExecuteNode();       // acts, waits for the end of the deed, and rests

    // How many seconds a person's finger needs for this action. Screens that then open over the level are not counted.
    static constexpr double Tap = 0.3, Drag = 0.75, WayToAScreen = 5;
    virtual double SecondsOfFinger() const { return Tap; }

protected:
    virtual double SecondsToRest() const { return 0.25; }  // how long the bot pauses, so that people can follow it

    Inject<IAutoPlayerActions> _actions;
};

using AutoPlayerNodes = std::vector<std::unique_ptr<AutoPlayerNode>>;

// Returns the first node that can act. The search begins behind `last` and goes round, so that `last` itself is asked
// last. Without `last` it begins at the top.
std::optional<size_t> FindNextNode(const AutoPlayerNodes& nodes, std::optional<size_t> last = {});
