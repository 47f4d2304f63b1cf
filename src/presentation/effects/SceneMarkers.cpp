#include "presentation/effects/SceneMarkers.h"

#include "engine/scene/prefab.h"

CONTENT(BackgroundCelebrationToggle)
CONTENT(EvilWumbleStationSittingPositionVisualTag)
CONTENT(StoneWallVisualTag)
CONTENT(MagicWumblePresenceMarker, LeaveActive, WumbleParent)
