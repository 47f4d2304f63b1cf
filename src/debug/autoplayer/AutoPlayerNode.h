#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "debug/autoplayer/IAutoPlayerActions.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

// Base class of the bot's behaviours, such as hiring or merging workers. A node decides what to do, and
// IAutoPlayerActions does it. Nodes are created for one level, and inject its services. Act is called right after
// CanExecuteNode has chosen a target, so the target still exists.
class AutoPlayerNode : public LivingObject {
public:
    virtual bool CanExecuteNode() = 0;  // also chooses the target
    virtual void Act() = 0;             // starts the action
    virtual Task<> ExecuteNode();       // calls Act, waits until the action is done, and then pauses

    // How long a human player needs for this action, in seconds. Time spent in popups that the action opens is not
    // included.
    static constexpr double Tap = 0.3, Drag = 0.75, WayToAScreen = 5;
    virtual double SecondsOfFinger() const { return Tap; }

protected:
    virtual double SecondsToRest() const { return 0.25; }  // pause after the action, so that people can follow the bot

    Inject<IAutoPlayerActions> _actions;
};

using AutoPlayerNodes = std::vector<std::unique_ptr<AutoPlayerNode>>;

// Returns the index of the next node that can act, or nullopt if none can. Searches round-robin, starting after `last`.
std::optional<size_t> FindNextNode(const AutoPlayerNodes& nodes, std::optional<size_t> last = {});
