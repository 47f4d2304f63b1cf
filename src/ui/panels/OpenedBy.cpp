#include "ui/panels/OpenedBy.h"

#include "engine/base/log.h"
#include "ui/panels/UIPanelService.h"

static std::vector<const PanelOpener*>& PanelOpeners() {
    static std::vector<const PanelOpener*> all;
    return all;
}

void PanelOpener::Enter() { PanelOpeners().push_back(this); }

const std::vector<const PanelOpener*>& PanelOpener::All() { return PanelOpeners(); }

void PanelOpener::ListenForAll(UIPanelService& service) {
    for (const PanelOpener* each : All()) each->_listen(*each, service, lifeOf(service));
}

UIPanel* PanelOpener::Load(UIPanelService& service) const {
    UIPanel* panel = service.LoadPanel(Id);
    if (panel && _fits(*panel)) return panel;
    if (panel)
        logError("[UIPanelService] Panel {} is not of type {}", Id.ToString(), ClassName);
    else
        logError("[UIPanelService] Could not find any panel with id: {}", Id.ToString());
    return nullptr;
}
