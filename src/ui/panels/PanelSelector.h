#pragma once
#include "ui/api/PanelID.h"

struct UIPanelReference;

// Selects panels by ID, or all panels that have one of the given tags.
//     _panelService->Hide(POPUP_EXIT);     _panelService->Hide(PanelTag("Shop"));
struct PanelSelector {
    std::vector<PanelID> ids;
    std::vector<PanelTag> tags;

    PanelSelector(PanelID id) : ids{id} {}
    PanelSelector(std::initializer_list<PanelID> ids) : ids(ids) {}
    PanelSelector(PanelTag tag) : tags{tag} {}
    PanelSelector(std::initializer_list<PanelTag> tags) : tags(tags) {}

    bool Includes(const UIPanelReference& panel) const;
    std::string ToString() const;
};
