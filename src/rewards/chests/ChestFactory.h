#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "rewards/api/ChestRewardContents.h"
#include "rewards/chests/ChestRewardPreview.h"
#include "rewards/chests/ChestSettings.h"

class CardService;
class ConfigService;
class DynamicMonoManager;
class IMetaWumbleInfo;
struct GrantChestEvent;

// Rolls the contents of chests and grants them to the player. Also handles GrantChestEvent. Stateless; each level and
// mini-game has its own instance.
class ChestFactory : public LivingObject {
public:
    ChestFactory();

    // Rolls a chest, grants its contents and saves. If the caller also charges a price, it must wrap both steps in one
    // SaveTransaction. To show the contents on the reward screen, use ChestRewardResults::Of.
    ChestRewardContents GrantChestContents(const ChestParameters& chest);
    ChestRewardContents RollChestContents(const ChestParameters& chest) const;  // rolls a chest without granting it
    // Grants the contents of a chest without reporting the chest to analytics.
    static void GrantLoot(const ChestLoot& loot, bool forceMainGame, bool showFlyout);

    ChestRewardPreview GetChestRewardPreview(const ChestParameters& chest) const;
    // In these two functions, an empty `configID` means the current campaign.
    const ChestSettings& GetChestSettings(ChestTypes chestType, std::string_view configID = "") const;
    const AllChestSettings& GetAllChestSetting(std::string_view configID = "") const;

    // Takes the chest's model from its pool. Returns null if it cannot be loaded.
    DynamicMonoManager* GetChestVisual(ChestTypes chestType);

private:
    void OnChestGranted(const GrantChestEvent& grant);
    void PreLoadChestVisuals();

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CardService> _cardService;
    Inject<IMetaWumbleInfo> _metaWumbles;
};
