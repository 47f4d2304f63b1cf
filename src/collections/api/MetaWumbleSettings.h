#pragma once
#include <memory>

#include "abilities/api/BaseAbility.h"
#include "core/config/IDynamicConfig.h"
#include "core/config/IdentifiedAsset.h"
#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "presentation/api/IVisualisedCharacter.h"

struct ValueDefinition;

// A magic Wumble that can be collected: what it costs, where it is found, how it looks and what it can do.
struct MetaWumbleData : IdentifiedAsset, IVisualisedCharacter {
    MetaWumbleData();
    ~MetaWumbleData() override;

    MetaWumbleRarityTypes RarityType{};
    int MaxLevel = 0;
    int AmountToActivate = 0;  // copies
    // What each step costs, the one from level 1 first. Without the first table, steps cost only copies.
    Asset<ValueDefinition> CurrencyValuesDefinitions, MetaWumbleValuesDefinitions;
    CurrencyTypes CurrencyToUpgrade = CurrencyTypes::Syrup;
    bool CanResourceBridge = true;             // missing currency may be bought for gems
    bool CanResourceBridgeMetaWumbles = true;  // and missing copies too

    int UnlockLevel = 0;            // of the campaign, counted from 1; from there on chests hold it
    bool IsManualUnlocked = false;  // no level brings it, only its event or its first copy
    bool FoundInEvents = false;
    std::string EventId;
    LocID ManualUnlockMessage;  // where to find one that is rarer than Rare

    LocID DisplayName, Description;
    bool CanAppearInTownPresence = true;
    std::string WumblePedestalAddress;  // of the rig that shows it in panels
    std::string IconAddress, ObstacleImageAddress, MainBackgroundAddress;
    std::vector<UnlockableAbility> Abilities;

    const struct CharacterVisualElement& CharacterVisualElement() const override { return *_visual; }

protected:
    std::unique_ptr<struct CharacterVisualElement> _visual;
};

// All that a campaign has of them. Magic obstacles and the back-fill name a Wumble by its place, so new ones go last.
struct MetaWumbleSettings : AssetObject, IDynamicConfig {
    bool UseUnownedChestCatchupRule = false;  // chests first bring what wakes a Wumble
    std::vector<Asset<MetaWumbleData>> AllMetaWumbles;
};
