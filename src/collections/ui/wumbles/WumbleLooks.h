#pragma once
#include "localisation/LocStruct.h"
#include "presentation/visuals/UILooks.h"

class ConfigService;
class MetaWumbleInstance;
struct LTESettings;
struct MetaWumbleData;

// Looks and texts that several of the Wumbles' panels share.

const MetaWumbleRarityGroup& RarityLookOf(const MetaWumbleData& wumble, ConfigService& config,
                                          std::string_view campaign = "");
LocStruct LevelText(int wumbleLevel);
LocStruct QuarryText(int campaignLevel);
LocStruct CollectText(const MetaWumbleRarityGroup& rarity);
LocStruct UnlockHintOf(const MetaWumbleData& wumble);  // for one that no event gives

// For one that an event gives.
const LTESettings* EventOf(const MetaWumbleData& wumble, ConfigService& config);  // null, and logged, if there is none
std::string EventIconOf(const MetaWumbleData& wumble, ConfigService& config);
// The flag whose reward makes it active; 0 if none does, or it is active.
int FlagsToActivate(const MetaWumbleInstance& wumble, const LTESettings& event, int flagsCollected);
LocStruct EventHintOf(int flags, const LTESettings& event);
