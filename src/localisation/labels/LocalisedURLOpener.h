#pragma once
#include <utility>

#include "core/text/LocID.h"
#include "engine/scene/scene.h"

// Opens a web page. The URL is a localised text, so each language can have its own page.
class LocalisedURLOpener : public Component {
public:
    void OpenURL();
    void SetAddress(std::string url) { _fallbackUrlToOpen = std::move(url); }

protected:
    LocID _assignedLocHashId;
    std::string _fallbackUrlToOpen;  // opened if there is no localised URL
};
