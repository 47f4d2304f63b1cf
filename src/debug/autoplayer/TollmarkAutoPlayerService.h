#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

class AutoPlayerPopupCloser;
class AutoPlayerService;
class FTUEService;
class ITimeService;
struct StartAutoPlayer;

// Runs the bot in one level: starts and stops it on its messages, owns the nodes, and lets them act while the level's
// clock runs. AutoPlayerInMiniGame plays between two levels.
class TollmarkAutoPlayerService : public LivingObject {
public:
    TollmarkAutoPlayerService();
    void end() override;

private:
    void OnStart(const StartAutoPlayer& start);
    void Refresh();  // makes the profile's nodes anew if the bot runs, otherwise only drops the old ones
    void DropNodes();

    Inject<Scope> _scope;
    Inject<AutoPlayerService> _autoPlayer;
    Inject<AutoPlayerPopupCloser> _popupCloser;
    Inject<FTUEService> _tutorial;
    Inject<ITimeService> _timeService;
    AutoPlayerNodes _nodes;
};

void InstallAutoPlayer(Scope& application);
