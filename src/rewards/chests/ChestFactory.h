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

// Turns chests into currencies, cards and Wumbles, and gives those to the player. The factory answers GrantChestEvent,
// and keeps nothing between two chests. Each level and mini-game has one.
class ChestFactory : public LivingObject {
public:
    ChestFactory();

    // Rolls a chest, grants its contents and saves. If the caller also takes a price, it must hold a SaveTransaction
    // around both. To show the contents on the reward screen, use ChestRewardResults::Of.
    ChestRewardContents GrantChestContents(const ChestParameters& chest);
    ChestRewardContents RollChestContents(const ChestParameters& chest) const;          // only rolls a chest
    static void GrantLoot(const ChestLoot& loot, bool forceMainGame, bool showFlyout);  // without a report to analytics

    ChestRewardPreview GetChestRewardPreview(const ChestParameters& chest) const;
    // An empty id means the campaign that is being played.
    const ChestSettings& GetChestSettings(ChestTypes chestType, std::string_view configID = "") const;
    const AllChestSettings& GetAllChestSetting(std::string_view configID = "") const;

    DynamicMonoManager* GetChestVisual(ChestTypes chestType);  // from the pools; null when it does not load

private:
    void OnChestGranted(const GrantChestEvent& grant);
    void PreLoadChestVisuals();

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CardService> _cardService;
    Inject<IMetaWumbleInfo> _metaWumbles;
};
