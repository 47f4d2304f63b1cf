#include "debug/autoplayer/TollmarkAutoPlayerService.h"

#include "core/time/ITimeService.h"
#include "debug/autoplayer/AutoPlayerActions.h"
#include "debug/autoplayer/AutoPlayerInputSystem.h"
#include "debug/autoplayer/AutoPlayerPopupCloser.h"
#include "debug/autoplayer/AutoPlayerProfile.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "tutorial/FTUEService.h"

void InstallAutoPlayer(Scope& application) {
    application.service<AutoPlayerService>();
    application.service<AutoPlayerActions, IAutoPlayerActions>();
    application.service<AutoPlayerInputSystem>();
    application.service<AutoPlayerPopupCloser>();
}

TollmarkAutoPlayerService::TollmarkAutoPlayerService() {
    on(_timeService->OnUpdate, [this] {
        // During a tutorial section, leave popups open: one of the nodes taps through the section.
        if (_autoPlayer->IsRunning() && (_tutorial->FTUEActive() || _popupCloser->ClearWay()))
            _autoPlayer->OnUpdate(_nodes);
    });
    on(&TollmarkAutoPlayerService::OnStart);
    on([this](const StopAutoPlayer&) {
        _autoPlayer->StopAutoPlayer();
        Refresh();
    });
    on([this](const LevelLoadedEvent&) { Refresh(); });
}

void TollmarkAutoPlayerService::end() {
    DropNodes();
    LivingObject::end();
}

// Starts the bot, and disables the tutorial until the program ends.
void TollmarkAutoPlayerService::OnStart(const StartAutoPlayer& start) {
    _tutorial->CancelFTUE();
    FTUEService::FTUEEnabled = false;
    _autoPlayer->SetProfile(start.Profile);
    _autoPlayer->StartAutoPlayer();
    Refresh();
}

void TollmarkAutoPlayerService::Refresh() {
    DropNodes();
    const TollmarkAutoPlayerProfile* profile = _autoPlayer->ActiveProfile();
    if (profile && _autoPlayer->IsRunning()) _nodes = profile->MakeNodes(*_scope);
}

void TollmarkAutoPlayerService::DropNodes() {
    for (const auto& node : _nodes) node->end();
    _nodes.clear();
}
