#pragma once
#include "abilities/api/UnbuiltAbility.h"

struct DragonsBreathAbility : UnbuiltAbility {};
