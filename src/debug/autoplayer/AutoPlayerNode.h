#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "debug/autoplayer/IAutoPlayerHands.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

// One thing that the bot can do. A node decides, and its hands do. It is made for one level, and names what it needs of
// that with Inject. It chooses its target anew whenever it is asked, and acts right after: so none acts on what is
// gone.
class AutoPlayerNode : public Living {
public:
    virtual bool CanExecuteNode() = 0;  // chooses the target
    virtual void Act() = 0;             // tells the hands
    virtual Task<> ExecuteNode();       // acts, waits for the hands, and rests

    // How long a person's finger needs for it, without what then comes over the level.
    static constexpr double Tap = 0.3, Drag = 0.75, WayToAScreen = 5;
    virtual double SecondsOfFinger() const { return Tap; }

protected:
    virtual double SecondsToRest() const { return 0.25; }  // so that whoever watches can follow

    Inject<IAutoPlayerHands> _hands;
};

using AutoPlayerNodes = std::vector<std::unique_ptr<AutoPlayerNode>>;

// The first that can act, going round from the one behind `last`, which itself is asked last. Without one, from the
// top.
std::optional<size_t> FindNextNode(const AutoPlayerNodes& nodes, std::optional<size_t> last = {});
