#pragma once
#include <optional>

#include "localisation/LocStruct.h"
#include "presentation/visuals/UILooks.h"

class ConfigService;
struct LTESettings;
struct MetaWumbleData;

// These functions return looks and texts that several of the Wumbles' panels share.

const MetaWumbleRarityGroup& RarityLookOf(const MetaWumbleData& wumble, ConfigService& config,
                                          std::string_view campaign = "");
LocStruct LevelText(int wumbleLevel);
LocStruct QuarryText(int campaignLevel);
LocStruct UnlockHintOf(const MetaWumbleData& wumble);  // says how to unlock a Wumble that no event gives

// These functions are for a Wumble that an event gives.
const LTESettings* EventOf(const MetaWumbleData& wumble, ConfigService& config);  // null, and logged, if there is none
std::string EventIconOf(const MetaWumbleData& wumble, ConfigService& config);
LocStruct EventHintOf(std::optional<int> flagThatWakes, const LTESettings& event);
