#pragma once
#include "abilities/api/UnbuiltAbility.h"

struct SodaWaveAbility : UnbuiltAbility {};
