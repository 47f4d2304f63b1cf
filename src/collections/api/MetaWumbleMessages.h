#pragma once
#include "core/types/StatTypes.h"

struct MagicWumbleRevealAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
