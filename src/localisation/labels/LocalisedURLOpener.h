#pragma once
#include <utility>

#include "core/text/LocID.h"
#include "engine/scene/scene.h"

// Opens a web page. Each language may have a page of its own, as the address is a text of the tables.
class LocalisedURLOpener : public Component {
public:
    void OpenURL();
    void SetAddress(std::string url) { _fallbackUrlToOpen = std::move(url); }

protected:
    LocID _assignedLocHashId;
    std::string _fallbackUrlToOpen;  // opened if the tables have no address
};
