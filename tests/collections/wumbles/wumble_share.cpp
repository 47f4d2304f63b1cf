#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "support/driver.h"

// The game makes up, once, for levels that were played without Wumbles. It does so in the first level, where nothing is
// missing yet, so players beyond it get none from this. A test that wants Wumbles gives them; see wumble_player.h.
static const PlayerShare wumbleShare([](AccountData& account, int level) {
    account.MainCampaignData->AllMetaWumbleSaveData->BackFillApplied = level > 1;
});
