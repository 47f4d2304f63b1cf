#pragma once
#include <optional>

#include "localisation/LocStruct.h"
#include "presentation/visuals/UILooks.h"

class ConfigService;
struct LTESettings;
struct MetaWumbleData;

// Styles and texts that several Wumble panels share.

const MetaWumbleRarityGroup& RarityLookOf(const MetaWumbleData& wumble, ConfigService& config,
                                          std::string_view campaign = "");
LocStruct LevelText(int wumbleLevel);
LocStruct QuarryText(int campaignLevel);
LocStruct UnlockHintOf(const MetaWumbleData& wumble);  // how to unlock a Wumble that is not from an event

// Returns the Wumble's event. Logs an error and returns null if there is none.
const LTESettings* EventOf(const MetaWumbleData& wumble, ConfigService& config);
std::string EventIconOf(const MetaWumbleData& wumble, ConfigService& config);
LocStruct EventHintOf(std::optional<int> flagThatWakes, const LTESettings& event);
