#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

struct TollmarkAutoPlayerProfile;

struct StartAutoPlayer {
    const TollmarkAutoPlayerProfile* Profile = nullptr;
};
struct StopAutoPlayer {};

enum class AutoPlayerServiceStatus { NotRunning, Running };

// The auto-player, a bot for testers. Runs one node at a time, in turn. This service holds the state that outlives a
// level: the profile, whether the bot is running, and whose turn it is. The nodes are owned by each level's
// TollmarkAutoPlayerService.
class AutoPlayerService : public LivingObject {
public:
    // If false, workers jump to their target instead of walking, and the bot does not pause between actions.
    static inline PerGame<bool> PerformWaitsAndVisualFlair = true;

    const TollmarkAutoPlayerProfile* ActiveProfile() const { return _activeProfile; }
    AutoPlayerServiceStatus Status() const { return _status; }
    bool IsRunning() const { return _status == AutoPlayerServiceStatus::Running; }
    bool IsIdle() const { return !_currentNodeIndex; }  // true if no node could act at the most recent attempt
    bool IsActing() const { return _activeNodeTask.running(); }
    double SecondsOfDeed() const { return _secondsOfDeed; }  // how long a human player needs for the most recent action

    void SetProfile(const TollmarkAutoPlayerProfile* profile) { _activeProfile = profile; }
    void StartAutoPlayer();
    void StopAutoPlayer();
    void OnUpdate(const AutoPlayerNodes& nodes);  // call this on each update of the level's clock

private:
    Task<> Execute(AutoPlayerNode* node);

    const TollmarkAutoPlayerProfile* _activeProfile = nullptr;
    AutoPlayerServiceStatus _status = AutoPlayerServiceStatus::NotRunning;
    std::optional<size_t> _currentNodeIndex;
    double _secondsOfDeed = 0;
    Task<> _activeNodeTask;
};
