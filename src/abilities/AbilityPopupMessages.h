#pragma once
#include "core/shared/StatTypes.h"

struct MagicWumbleAbilityActivationAudioTriggerEvent {
    MetaWumbleRarityTypes MetaWumbleRarityType{};
};
