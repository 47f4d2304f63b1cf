#pragma once
#include "core/types/Rarities.h"

struct MagicWumbleAbilityActivationAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
