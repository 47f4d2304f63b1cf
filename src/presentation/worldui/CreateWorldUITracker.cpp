#include "presentation/worldui/CreateWorldUITracker.h"

CONTENT(CreateWorldUITracker, PrefabToTrack)
