#include "core/save/data/ActiveLTEData.h"

#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"

ActiveLTEData::ActiveLTEData() = default;

template const Type& typeOf<ActiveLTEData>();
