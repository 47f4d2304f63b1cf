#pragma once
#include <utility>

#include "core/text/LocID.h"
#include "engine/scene/scene.h"

// Opens a page that each language may have for itself: its address is a text of the tables.
class LocalisedURLOpener : public Component {
public:
    void OpenURL();
    void SetAddress(std::string url) { _fallbackUrlToOpen = std::move(url); }  // one for all languages

protected:
    LocID _assignedLocHashId;
    std::string _fallbackUrlToOpen;  // where there is no such text
};
