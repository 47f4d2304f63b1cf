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

// The settings of a collectible magic Wumble: its costs, where it is found, its visuals and its abilities.
struct MetaWumbleData : IdentifiedAsset, IVisualisedCharacter {
    MetaWumbleData();
    ~MetaWumbleData() override;

    MetaWumbleRarityTypes RarityType{};
    int MaxLevel = 0;
    int AmountToActivate = 0;  // copies needed to activate the Wumble
    // The cost of each upgrade in currency and in copies, starting with the upgrade from level 1. Without
    // `CurrencyValuesDefinitions`, upgrades only cost copies.
    Asset<ValueDefinition> CurrencyValuesDefinitions, MetaWumbleValuesDefinitions;
    CurrencyTypes CurrencyToUpgrade = CurrencyTypes::Syrup;
    bool CanResourceBridge = true;             // whether missing upgrade resources can be bought with gems
    bool CanResourceBridgeMetaWumbles = true;  // whether that includes missing copies

    int UnlockLevel = 0;            // the first campaign level (1-based) in which chests can contain the Wumble
    bool IsManualUnlocked = false;  // unlocked by its event or its first copy, not by a level
    bool FoundInEvents = false;
    std::string EventId;
    LocID ManualUnlockMessage;  // explains where to find the Wumble; not used for Rare or event Wumbles

    LocID DisplayName, Description;
    bool CanAppearInTownPresence = true;
    std::string WumblePedestalAddress;  // address of the rig that renders the Wumble in panels
    std::string IconAddress, ObstacleImageAddress, MainBackgroundAddress;
    std::vector<UnlockableAbility> Abilities;

    const struct CharacterVisualElement& CharacterVisualElement() const override { return *_visual; }

protected:
    std::unique_ptr<struct CharacterVisualElement> _visual;
};

// The magic Wumbles of a campaign. Other content refers to them by index, so always append new ones at the end.
struct MetaWumbleSettings : AssetObject, IDynamicConfig {
    bool UseUnownedChestCatchupRule = false;  // whether chests first give inactive Wumbles the copies they lack
    std::vector<Asset<MetaWumbleData>> AllMetaWumbles;
};
