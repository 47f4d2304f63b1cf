#include "collections/api/MetaWumbleSettings.h"

CONTENT(MetaWumbleData, Id, RarityType)
CONTENT(MetaWumbleSettings, AllMetaWumbles)
