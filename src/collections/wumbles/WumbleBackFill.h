#pragma once
class CampaignProgress;
class ConfigService;
class IRewardGrantingService;
struct UIShowMetaWumbleBackFillPopupEvent;

// Grants the gift for levels that were played before the game had Wumbles. Returns the message that presents the gift;
// it has no rewards when there was nothing to give.
UIShowMetaWumbleBackFillPopupEvent GrantWumbleBackFill(ConfigService& config, const CampaignProgress& progress,
                                                       IRewardGrantingService& granting);
