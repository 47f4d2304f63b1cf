#pragma once
#include "core/shared/StatTypes.h"

struct MagicWumbleRevealAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
