#pragma once
#include "engine/data/fields.h"

// The conditions that decide which players get a variant of an offer or a setting.

ENUM(ConditionalTypes, Equals, EqualToOrGreaterThan, EqualToOrLessThan, GreaterThan, LessThan)

ENUM(CohortingTrackedParamaterTypes, DaysSinceInstall, CurrentStage, LifetimeSpend, DaysSinceLastPurchase,
     LifetimeAmountOfPurcahses, AverageMonthlySpend, WeeklyAdsWatched, LastLTEFlagCount, LastLTELeaderboardPosition,
     LastSeenInDays, OwnsADFree)

ENUM(CohortingBackfillTypes, PLAYFABID, FIRSTTIMEINSTALLDATE, LIFETIMESPEND, LASTPURCHASEDATE, LIFETIMEPURCHASECOUNT,
     ALLPURCHASES, ADSWATCHED, LTEInfo, LASTSEEN, LASTSEENDAYS, OWNSADFREE)
