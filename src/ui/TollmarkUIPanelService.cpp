#include "ui/TollmarkUIPanelService.h"

#include "core/time/GameStateService.h"
#include "engine/platform/options.h"
#include "engine/template.h"
#include "ui/TollmarkPanelIds.h"

TollmarkUIPanelService::TollmarkUIPanelService() { Show(TollmarkPanelIds::SPLASH_SCREEN); }

void TollmarkUIPanelService::Start() {
    if (!_options->panel.empty()) run(WaitForPopups(callback([this] { Show(_options->panel); })));
}

void TollmarkUIPanelService::LoadPanel(const std::string& id) {
    const std::string address = "panels/" + id;
    std::string problem;
    if (_panels.contains(id) || ContentFiles::find(address, ".json", problem).empty()) return;
    auto& holder = *new SceneObject(*_scope, id);  // switched off before the panel is in it
    holder.setActive(false);
    spawn(address, *_scope, &holder);
    _panels[id] = &holder;
}

void TollmarkUIPanelService::Show(const std::string& id) {
    LoadPanel(id);
    if (const auto panel = _panels.find(id); panel != _panels.end()) panel->second->setActive(true);
}

void TollmarkUIPanelService::Hide(const std::string& id) {
    if (const auto panel = _panels.find(id); panel != _panels.end()) panel->second->setActive(false);
}

void TollmarkUIPanelService::HideAllExcept(const std::string& id) {
    for (const auto& [each, panel] : _panels) {
        if (each != id) panel->setActive(false);
    }
}

Task<> TollmarkUIPanelService::WaitForPopups(Callback<> afterPopup) {
    const auto isFree = [this] { return _gameStateService->CurrentGameState() == GameStateTypes::MainGameplay; };
    if (!isFree()) co_await until(isFree);
    afterPopup();
}
