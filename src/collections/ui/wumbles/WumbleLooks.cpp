#include "collections/ui/wumbles/WumbleLooks.h"

#include "collections/api/MetaWumbleSettings.h"
#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "events/api/LTESettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/settings/UIScreensSettings.h"

const MetaWumbleRarityGroup& RarityLookOf(const MetaWumbleData& wumble, ConfigService& config,
                                          std::string_view campaign) {
    return config.GetDynamicConfigOrEmpty<UIMetaWumbleSettings>(campaign).GetRarityGroup(wumble.RarityType);
}

LocStruct LevelText(int wumbleLevel) { return {LocID("Level_dbcfgqk"), {std::to_string(wumbleLevel)}}; }

LocStruct QuarryText(int campaignLevel) { return {LocID("HUD_Quarry_utnrtyt"), {std::to_string(campaignLevel)}}; }

LocStruct UnlockHintOf(const MetaWumbleData& wumble) {
    if (wumble.RarityType != MetaWumbleRarityTypes::Rare) return wumble.ManualUnlockMessage;
    return {LocID("Unlock_AtQuarry_rlzdhx9"), {std::to_string(wumble.UnlockLevel)}};
}

const LTESettings* EventOf(const MetaWumbleData& wumble, ConfigService& config) {
    for (const LTESettings* event : config.GetAllDynamicConfig<LTESettings>()) {
        if (event->LTEID == wumble.EventId) return event;
    }
    logError("Could not find LTE with id {}", wumble.EventId);
    return nullptr;
}

std::string EventIconOf(const MetaWumbleData& wumble, ConfigService& config) {
    return config.GetDynamicConfigOrEmpty<UIScreensSettings>(wumble.EventId).outLTE_HUDButtonSpriteId;
}

LocStruct EventHintOf(std::optional<int> flagThatWakes, const LTESettings& event) {
    if (!flagThatWakes) return {LocID("Event_OnlyIn"), {event.DisplayName}};
    return {LocID("Wumble_InEvent_tsntzhl"), {std::to_string(*flagThatWakes), event.DisplayName}};
}
