#pragma once
class CampaignProgress;
class ConfigService;
class IRewardGrantingService;
struct UIShowMetaWumbleBackFillPopupEvent;

// Grants the retroactive gift for levels that were played before Wumbles were added to the game. Returns the message
// that presents the gift; its `Rewards` are empty if there was nothing to grant.
UIShowMetaWumbleBackFillPopupEvent GrantWumbleBackFill(ConfigService& config, const CampaignProgress& progress,
                                                       IRewardGrantingService& granting);
