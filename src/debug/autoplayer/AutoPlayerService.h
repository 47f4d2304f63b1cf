#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

struct TollmarkAutoPlayerProfile;

struct StartAutoPlayer {
    const TollmarkAutoPlayerProfile* Profile = nullptr;
};
struct StopAutoPlayer {};

enum class AutoPlayerServiceStatus { NotRunning, Running };

// The bot that plays for testers. Its nodes act one at a time, and take turns. This service keeps what outlasts a
// level: the profile, whether the bot runs, and whose turn it is. The nodes belong to the level; see
// TollmarkAutoPlayerService.
class AutoPlayerService : public LivingObject {
public:
    // If this is false, the bot moves workers at once, and no node rests.
    static inline PerGame<bool> PerformWaitsAndVisualFlair = true;

    const TollmarkAutoPlayerProfile* ActiveProfile() const { return _activeProfile; }
    AutoPlayerServiceStatus Status() const { return _status; }
    bool IsRunning() const { return _status == AutoPlayerServiceStatus::Running; }
    bool IsIdle() const { return !_currentNodeIndex; }  // true if no node could act at the last attempt
    bool IsActing() const { return _activeNodeTask.running(); }
    double SecondsOfDeed() const { return _secondsOfDeed; }  // how long a finger needs for the last deed

    void SetProfile(const TollmarkAutoPlayerProfile* profile) { _activeProfile = profile; }
    void StartAutoPlayer();
    void StopAutoPlayer();
    void OnUpdate(const AutoPlayerNodes& nodes);  // Call this once in each frame.

private:
    Task<> Execute(AutoPlayerNode* node);

    const TollmarkAutoPlayerProfile* _activeProfile = nullptr;
    AutoPlayerServiceStatus _status = AutoPlayerServiceStatus::NotRunning;
    std::optional<size_t> _currentNodeIndex;
    double _secondsOfDeed = 0;
    Task<> _activeNodeTask;
};
