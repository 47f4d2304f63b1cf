#include "presentation/audio/CampaignAudioSettings.h"

CONTENT(CampaignAudioSettings, AddressableGroup, AddressableLabel, RequiresDownload, AudioLTEID)
