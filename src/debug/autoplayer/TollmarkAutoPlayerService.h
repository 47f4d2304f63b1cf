#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

class AutoPlayerService;
class AutoPlayerWayOut;
class FTUEService;
class ITimeService;
struct StartAutoPlayer;

// The bot's part in one level. It starts and stops the bot on its messages, owns the nodes, and lets them act while the
// level's clock runs. AutoPlayerInMiniGame plays between two levels.
class TollmarkAutoPlayerService : public Living {
public:
    TollmarkAutoPlayerService();
    void end() override;

private:
    void OnStart(const StartAutoPlayer& start);
    void Refresh();  // the nodes of the profile while the bot runs; else none
    void DropNodes();

    Inject<Scope> _scope;
    Inject<AutoPlayerService> _autoPlayer;
    Inject<AutoPlayerWayOut> _wayOut;
    Inject<FTUEService> _tutorial;
    Inject<ITimeService> _timeService;
    AutoPlayerNodes _nodes;
};

void InstallAutoPlayer(Scope& application);
