#include "ui/panels/OpenedBy.h"

#include "engine/base/error.h"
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

UIPanel& PanelOpenTrigger::Load(UIPanelService& service) const {
    UIPanel* panel = service.LoadPanel(Id);
    if (!panel) throw Error("Panel {} cannot be created", Id.ToString());
    if (!_fits(*panel)) throw Error("Panel {} is not of type {}", Id.ToString(), ClassName);
    return *panel;
}
