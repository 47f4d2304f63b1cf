#pragma once
#include "engine/data/fields.h"

ENUM(CardRarityTypes, Common, Uncommon, Rare, Epic, Legendary, Special)

ENUM(MetaWumbleRarityTypes, Rare, Epic, Legendary)
