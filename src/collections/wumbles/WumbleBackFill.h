#pragma once
class ConfigService;
class IRewardGrantingService;
class PlayerLevels;
struct UIShowMetaWumbleBackFillPopupEvent;

// Grants the gift for levels that were played before the game had Wumbles. Returns the message that presents the gift;
// it has no rewards when there was nothing to give.
UIShowMetaWumbleBackFillPopupEvent GrantWumbleBackFill(ConfigService& config, const PlayerLevels& levels,
                                                       IRewardGrantingService& granting);
