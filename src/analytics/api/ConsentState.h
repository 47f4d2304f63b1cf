#pragma once
#include "engine/data/fields.h"

// The player's consent to analytics, stored as an integer in the preference DataConsentKey.
ENUM(ConsentState, HasNotBeenAsked, ConsentGiven, ConsentDeclined, ConsentDeclinedFromBeginning, DataDeletionRequested)
inline constexpr const char* DataConsentKey = "dataConsent";
