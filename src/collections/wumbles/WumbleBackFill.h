#pragma once
class ConfigService;
class IRewardGrantingService;
class PlayerLevels;
struct UIShowMetaWumbleBackFillPopupEvent;

// The gift for the levels that were played before there were Wumbles. Grants it, and tells what to show of it; no
// rewards when there is nothing to give.
UIShowMetaWumbleBackFillPopupEvent GrantWumbleBackFill(ConfigService& config, const PlayerLevels& levels,
                                                       IRewardGrantingService& granting);
