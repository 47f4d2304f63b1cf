#include "collections/api/MetaWumbleSettings.h"

CONTENT(MetaWumbleData, Id, DisplayName, RarityType)
CONTENT(MetaWumbleSettings, AllMetaWumbles)
