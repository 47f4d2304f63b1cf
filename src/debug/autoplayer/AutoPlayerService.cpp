#include "debug/autoplayer/AutoPlayerService.h"

#include "engine/base/log.h"

void AutoPlayerService::StartAutoPlayer() {
    if (IsRunning()) return;
    if (!_activeProfile) return logError("StartAutoPlayer called without an active profile");
    _status = AutoPlayerServiceStatus::Running;
}

void AutoPlayerService::StopAutoPlayer() {
    _status = AutoPlayerServiceStatus::NotRunning;
    _activeNodeTask = {};
}

void AutoPlayerService::OnUpdate(const AutoPlayerNodes& nodes) {
    if (!IsRunning() || _activeNodeTask.running()) return;
    _currentNodeIndex = FindNextNode(nodes, _currentNodeIndex);
    if (!_currentNodeIndex) return;
    AutoPlayerNode& node = *nodes[*_currentNodeIndex];
    _secondsOfDeed = node.SecondsOfFinger();
    _activeNodeTask = Execute(&node);
}

// Runs a node, and logs any error immediately.
Task<> AutoPlayerService::Execute(AutoPlayerNode* node) {
    try {
        co_await node->ExecuteNode();
    } catch (const Cancelled&) {  // the node was removed, usually because its level has ended
    } catch (const std::exception& error) {
        logException(error, "AutoPlayerService");
    }
}
