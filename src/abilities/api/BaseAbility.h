#pragma once
#include "core/config/IdentifiedAsset.h"

// What a collected Wumble can do in a level. Each kind is a class of its own; none does anything yet.
struct BaseAbility : IdentifiedAsset {};

struct SodaWaveAbility : BaseAbility {};
struct DragonsBreathAbility : BaseAbility {};
struct NervousPaceAbility : BaseAbility {};
