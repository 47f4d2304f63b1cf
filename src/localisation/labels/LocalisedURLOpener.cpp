#include "localisation/labels/LocalisedURLOpener.h"

#include "core/util/OpenURL.h"
#include "localisation/LocManager.h"

CONTENT(LocalisedURLOpener, _assignedLocHashId, _fallbackUrlToOpen, ACTION(OpenURL))

void LocalisedURLOpener::OpenURL() {
    const std::string url = LocManager::GetTextViaLocHashID(_assignedLocHashId);
    ::OpenURL(url.empty() ? _fallbackUrlToOpen : url);
}
