#pragma once
#include "engine/data/fields.h"

// Whether the player lets us learn from how the game is played; kept as a number under the preference DataConsentKey.
ENUM(ConsentState, HasNotBeenAsked, ConsentGiven, ConsentDeclined, ConsentDeclinedFromBeginning, DataDeletionRequested)
inline constexpr const char* DataConsentKey = "dataConsent";
