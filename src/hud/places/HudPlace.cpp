#include "hud/places/HudPlace.h"

#include <utility>

#include "engine/scene/prefab.h"

CONTENT(HudPlace, "name", _name)

void HudPlace::Fill() {
    if (std::exchange(_isFilled, true)) return;
    const std::string folder = format("/hud/{}/", _name);
    for (const std::string& address : ContentFiles::addresses("widgets/")) {
        if (address.find(folder) != address.npos) spawn(address, object().scope(), &object()).name = nameIn(address);
    }
}
