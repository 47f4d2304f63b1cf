#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "support/driver.h"

// The game grants a one-time gift for levels that were played before Wumbles were added. Mark it as already granted
// beyond level 1, as in a real save. A test that needs Wumbles adds them itself; see wumble_player.h.
static const PlayerShare wumbleShare([](AccountData& account, int level) {
    account.MainCampaignData->AllMetaWumbleSaveData->BackFillApplied = level > 1;
});
