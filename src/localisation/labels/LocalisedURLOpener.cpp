#include "localisation/labels/LocalisedURLOpener.h"

#include "core/util/OpenURL.h"
#include "localisation/LocManager.h"

CONTENT(LocalisedURLOpener, _assignedLocHashId, _fallbackUrlToOpen, ACTION(OpenURL))

void LocalisedURLOpener::OpenURL() {
    std::string url;
    if (LocManager::TryGetTextViaLocHashID(_assignedLocHashId, url) != LocStatus::Success) url.clear();
    ::OpenURL(url.empty() ? _fallbackUrlToOpen : url);
}
