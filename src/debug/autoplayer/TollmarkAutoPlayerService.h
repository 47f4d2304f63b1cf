#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"

class AutoPlayerPopupCloser;
class AutoPlayerService;
class FTUEService;
class ITimeService;
struct StartAutoPlayer;

// Runs the bot in one level. Handles StartAutoPlayer and StopAutoPlayer, owns the nodes, and updates them with the
// level's clock. In mini-games, AutoPlayerInMiniGame plays instead.
class TollmarkAutoPlayerService : public LivingObject {
public:
    TollmarkAutoPlayerService();
    void end() override;

private:
    void OnStart(const StartAutoPlayer& start);
    void Refresh();  // recreates the profile's nodes, or only removes them if the bot is not running
    void DropNodes();

    Inject<Scope> _scope;
    Inject<AutoPlayerService> _autoPlayer;
    Inject<AutoPlayerPopupCloser> _popupCloser;
    Inject<FTUEService> _tutorial;
    Inject<ITimeService> _timeService;
    AutoPlayerNodes _nodes;
};

void InstallAutoPlayer(Scope& application);
