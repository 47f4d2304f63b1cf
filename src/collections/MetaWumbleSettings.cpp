#include "collections/MetaWumbleSettings.h"

CONTENT(MetaWumbleData, Id, RarityType)
CONTENT(MetaWumbleSettings, AllMetaWumbles)
