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
    int AmountToActivate = 0;  // how many copies make the Wumble active
    // What each upgrade costs, beginning with the one from level 1. Without `CurrencyValuesDefinitions`, upgrades cost
    // only copies.
    Asset<ValueDefinition> CurrencyValuesDefinitions, MetaWumbleValuesDefinitions;
    CurrencyTypes CurrencyToUpgrade = CurrencyTypes::Syrup;
    bool CanResourceBridge = true;             // what an upgrade lacks may be bought for gems
    bool CanResourceBridgeMetaWumbles = true;  // this includes missing copies

    int UnlockLevel = 0;            // chests hold it from this level of the campaign on, counted from 1
    bool IsManualUnlocked = false;  // no level unlocks it, only its event or its first copy
    bool FoundInEvents = false;
    std::string EventId;
    LocID ManualUnlockMessage;  // tells where to find the Wumble; not used for the rarity Rare

    LocID DisplayName, Description;
    bool CanAppearInTownPresence = true;
    std::string WumblePedestalAddress;  // the address of the rig that shows the Wumble in panels
    std::string IconAddress, ObstacleImageAddress, MainBackgroundAddress;
    std::vector<UnlockableAbility> Abilities;

    const struct CharacterVisualElement& CharacterVisualElement() const override { return *_visual; }

protected:
    std::unique_ptr<struct CharacterVisualElement> _visual;
};

// The magic Wumbles of a campaign. Other content names them by their place in the list, so new Wumbles must be added at
// its end.
struct MetaWumbleSettings : AssetObject, IDynamicConfig {
    bool UseUnownedChestCatchupRule = false;  // chests first bring the copies that make a Wumble active
    std::vector<Asset<MetaWumbleData>> AllMetaWumbles;
};
