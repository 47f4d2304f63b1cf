#pragma once
#include "ui/api/PanelID.h"

struct UIPanelReference;

// The panels that an operation means: some by their ids, or all that carry one of some tags.
//     _panelService->Hide(POPUP_EXIT);     _panelService->Hide(PanelTag("Shop"));
struct PanelChoice {
    std::vector<PanelID> ids;
    std::vector<PanelTag> tags;

    PanelChoice(PanelID id) : ids{id} {}
    PanelChoice(std::initializer_list<PanelID> ids) : ids(ids) {}
    PanelChoice(PanelTag tag) : tags{tag} {}
    PanelChoice(std::initializer_list<PanelTag> tags) : tags(tags) {}

    bool Includes(const UIPanelReference& panel) const;
    std::string ToString() const;
};
