#pragma once
#include "core/util/Flags.h"

// The kinds of objects on the level grid.

ENUM(WorkerTypes, Normal, PetWumble)

ENUM(MovableMarkerTypes, NonWorkerTypes = -7, All = -1, DareDiri = 1, Worker = 2, PetWumble = 4, WorkerTypes = 6)
FLAGS(MovableMarkerTypes)

ENUM(WorldSpaceTouchableTypes, All = -1, None = 0, Worker = 1, Obstacles = 2, LevelCurrency = 4, RegularBox = 8,
     BonusBox = 16, TimerBox = 32, Chest = 64, UI = 128, CurrencyShortcuts = 256, Bomb = 512, PetWumble = 1024,
     PresenceWumble = 2048, MagicChests = 4096)
FLAGS(WorldSpaceTouchableTypes)
inline constexpr auto PickupTypes =  // the objects that a tap picks up
    WorldSpaceTouchableTypes::LevelCurrency | WorldSpaceTouchableTypes::RegularBox |
    WorldSpaceTouchableTypes::BonusBox | WorldSpaceTouchableTypes::TimerBox | WorldSpaceTouchableTypes::Chest |
    WorldSpaceTouchableTypes::MagicChests;

ENUM(BuildingResourceTypes, Gummies = 1, Caramel = 2, JellyBeans = 4, Sours = 8, ChocolateBars = 16, PopRocks = 32,
     Liquorice = 64, Jawbreakers = 128, Marshmallows = 256, Mints = 512, LemonDrops = 1024, CottonJubble = 2048,
     Gum = 4096, Fudge = 8192, JubbleCorn = 16384, Lollipops = 32768, unknown = 65536)
FLAGS(BuildingResourceTypes)

ENUM(DareDiriVariationTypes, Default, BattlePass)

ENUM(GateVariationTypes, EndOfLevel, CheckPoint)

ENUM(IncomeGeneratorVariationTypes, Standard_Left, Standard_Right, Starting)

ENUM(ObstacleVariationTypes, Standard)

ENUM(MiscLevelObjectTypes, PlacementHighlight)

ENUM(TimeSkipMethodTypes, Offline, TimeSkipItem)
