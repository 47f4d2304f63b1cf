#pragma once
#include "engine/data/fields.h"

// What decides which players a variant of an offer or a setting is for.

ENUM(ConditionalTypes, Equals, EqualToOrGreaterThan, EqualToOrLessThan, GreaterThan, LessThan)

ENUM(CohortingTrackedParamaterTypes, DaysSinceInstall, CurrentStage, LifetimeSpend, DaysSinceLastPurchase,
     LifetimeAmountOfPurcahses, AverageMonthlySpend, WeeklyAdsWatched, LastLTEFlagCount, LastLTELeaderboardPosition,
     LastSeenInDays, OwnsADFree)

ENUM(CohortingBackfillTypes, PLAYFABID, FIRSTTIMEINSTALLDATE, LIFETIMESPEND, LASTPURCHASEDATE, LIFETIMEPURCHASECOUNT,
     ALLPURCHASES, ADSWATCHED, LTEInfo, LASTSEEN, LASTSEENDAYS, OWNSADFREE)
