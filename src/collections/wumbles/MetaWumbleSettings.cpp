#include "collections/api/MetaWumbleSettings.h"

#include <algorithm>

#include "collections/wumbles/GlobalMetaWumbleSettings.h"
#include "core/config/ValueDefinition.h"
#include "presentation/visuals/CharacterVisuals.h"

CONTENT(MetaWumbleData, Id, RarityType, MaxLevel, AmountToActivate, CurrencyValuesDefinitions,
        MetaWumbleValuesDefinitions, UnlockLevel, CanResourceBridge, CanResourceBridgeMetaWumbles, IsManualUnlocked,
        FoundInEvents, EventId, CanAppearInTownPresence, ManualUnlockMessage, CurrencyToUpgrade, DisplayName,
        Description, WumblePedestalAddress, IconAddress, ObstacleImageAddress, MainBackgroundAddress,
        "CharacterVisualElement", _visual, Abilities)
CONTENT(MetaWumbleSettings, UseUnownedChestCatchupRule, AllMetaWumbles)
CONTENT(MetaWumbleBackFillingData, AllMetaWumbleBackFillData)
CONTENT(GlobalMetaWumbleSettings, BackFillData)
CONTENT(GlobalMetaWumblePresenceSettings, MaxPresenceAllowed, DistanceFromOtherWumbles, PresenceWumble, RevealParticle,
        DisappearParticle)

MetaWumbleData::MetaWumbleData() : _visual(std::make_unique<struct CharacterVisualElement>()) {}
MetaWumbleData::~MetaWumbleData() = default;

MetaWumbleBackFillData MetaWumbleBackFillingData::GiftAt(int levelIndex) const {
    if (AllMetaWumbleBackFillData.empty()) return {};
    return AllMetaWumbleBackFillData[std::clamp(levelIndex, 0, int(AllMetaWumbleBackFillData.size()) - 1)];
}
