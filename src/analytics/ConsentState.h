#pragma once
#include "engine/data/fields.h"

// Whether the player lets us learn from how the game is played; kept as a number under the preference "dataConsent".
ENUM(ConsentState, HasNotBeenAsked, ConsentGiven, ConsentDeclined, ConsentDeclinedFromBeginning, DataDeletionRequested)
