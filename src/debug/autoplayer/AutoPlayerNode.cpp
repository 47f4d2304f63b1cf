#include "debug/autoplayer/AutoPlayerNode.h"

#include "debug/autoplayer/AutoPlayerService.h"

Task<> AutoPlayerNode::ExecuteNode() {
    Act();
    if (_actions->IsBusy()) co_await until([this] { return !_actions->IsBusy(); });
    const bool isWatched = *AutoPlayerService::PerformWaitsAndVisualFlair && Game::current().timeScale > 0;
    if (isWatched && SecondsToRest() > 0) co_await seconds(SecondsToRest());
}

std::optional<size_t> FindNextNode(const AutoPlayerNodes& nodes, std::optional<size_t> last) {
    const size_t first = last && *last < nodes.size() ? *last + 1 : 0;
    for (size_t asked = 0; asked < nodes.size(); ++asked) {
        const size_t index = (first + asked) % nodes.size();
        if (nodes[index]->CanExecuteNode()) return index;
    }
    return {};
}
