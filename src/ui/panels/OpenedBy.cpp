#include "ui/panels/OpenedBy.h"

#include "engine/base/log.h"
#include "ui/panels/UIPanelService.h"

static std::vector<const PanelOpenTrigger*>& PanelOpenTriggers() {
    static std::vector<const PanelOpenTrigger*> all;
    return all;
}

void PanelOpenTrigger::Enter() { PanelOpenTriggers().push_back(this); }

const std::vector<const PanelOpenTrigger*>& PanelOpenTrigger::All() { return PanelOpenTriggers(); }

void PanelOpenTrigger::ListenForAll(UIPanelService& service) {
    for (const PanelOpenTrigger* each : All()) each->_listen(*each, service, lifeOf(service));
}

UIPanel* PanelOpenTrigger::Load(UIPanelService& service) const {
    UIPanel* panel = service.LoadPanel(Id);
    if (panel && _fits(*panel)) return panel;
    if (panel)
        logError("[UIPanelService] Panel {} is not of type {}", Id.ToString(), ClassName);
    else
        logError("[UIPanelService] Could not find any panel with id: {}", Id.ToString());
    return nullptr;
}
