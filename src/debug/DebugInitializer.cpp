#include "debug/DebugInitializer.h"

#include <utility>

#include "analytics/api/FireBaseEvents.h"
#include "core/application/DelayedLogging.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/DebugPassword.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/KeptLog.h"
#include "engine/scene/prefab.h"

static std::unique_ptr<Scope> MakePages(Scope& parent, std::initializer_list<DebugPageScope> pageScopes) {
    auto pages = std::make_unique<Scope>("DebugPages", &parent);
    for (DebugPageScope pageScope : pageScopes) DebugPageRegistration::AddAll(pageScope, *pages);
    pages->build();
    return pages;
}

// Creates the debug console for testers. For everyone else, re-enables saving, in case a tester disabled it on this
// device.
Task<> DebugInitializer::Start() {
    co_await _playerDataService->WaitForSaveData();
    if (_playerDataService->Section<DebugPassword>()->DebugEnabled(true)) InitDebug();
    DebugInitialised = true;
    if (!DebugActivated && _playerDataService->BlockSaving()) _playerDataService->SetBlockSaving(false);
    if (auto* log = _scope->find<KeptLog>(); log && !DebugActivated) log->Stop();
}

void DebugInitializer::InitDebug() {
    if (std::exchange(DebugActivated, true)) return;
    spawn("debug/Console", *_scope);
    _pages = MakePages(*_scope, {DebugPageScope::Application});
    FireBaseEvents::LogException("Debug Enabled");
    DelayedLogging::PrintDelayedLogs();
}

// Creates the level's debug pages if the debug console exists. They are created together with the level, so that they
// receive its LevelLoadedEvent.
MiningGameDebugInitializer::MiningGameDebugInitializer() {
    if (!Inject<DebugInitializer>()->DebugActivated) return;
    Scope& level = *Inject<Scope>();
    _pages = Inject<ActiveCampaign>()->IsEvent()
                 ? MakePages(level, {DebugPageScope::Level})
                 : MakePages(level, {DebugPageScope::Level, DebugPageScope::MainCampaignLevel});
}

MiniGameDebugInitializer::MiniGameDebugInitializer() {
    if (Inject<DebugInitializer>()->DebugActivated) _pages = MakePages(*Inject<Scope>(), {DebugPageScope::MiniGame});
}
