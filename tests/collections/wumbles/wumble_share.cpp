#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "support/driver.h"

// Whoever has come here by playing has passed the empty back-fill of the first level. A test that wants Wumbles gives
// them; see wumble_player.h.
static const PlayerShare wumbleShare([](AccountData& account, int level) {
    account.MainCampaignData->AllMetaWumbleSaveData->BackFillApplied = level > 1;
});
