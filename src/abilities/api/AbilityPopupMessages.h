#pragma once
#include "core/types/StatTypes.h"

struct MagicWumbleAbilityActivationAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
