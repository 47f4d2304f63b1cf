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

// Turns chests into currencies, cards and Wumbles, and gives those to the player. It answers GrantChestEvent and keeps
// nothing between two chests. Levels and mini-games have one.
class ChestFactory : public Living {
public:
    ChestFactory();

    // Rolls a chest, grants its contents and saves. A caller that also takes a price holds a OneSave around both. It
    // shows nothing: see ChestRewardResults::Of.
    ChestRewardContents GrantChestContents(const ChestToOpen& chest);
    ChestRewardContents RollChestContents(const ChestToOpen& chest) const;              // gives nothing
    static void GrantLoot(const ChestLoot& loot, bool forceMainGame, bool showFlyout);  // without a report to analytics

    ChestRewardPreview GetChestRewardPreview(const ChestToOpen& chest) const;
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
