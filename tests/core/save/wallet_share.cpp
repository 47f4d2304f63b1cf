#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "support/driver.h"

// The balances of a player who spends most of what they earn. There is no gold, because each level starts without any.
static const PlayerShare walletShare([](AccountData& account, int level) {
    const int levelsDone = level - 1;
    account.Currencies[CurrencyTypes::Gem] = 20 * levelsDone;
    account.MainCampaignData->Currencies[CurrencyTypes::Elixir] = 25 * levelsDone * levelsDone;
});
