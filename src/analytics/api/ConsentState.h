#pragma once
#include "engine/data/fields.h"

// Says whether the player allows analytics. It is stored as a number in the preference DataConsentKey.
ENUM(ConsentState, HasNotBeenAsked, ConsentGiven, ConsentDeclined, ConsentDeclinedFromBeginning, DataDeletionRequested)
inline constexpr const char* DataConsentKey = "dataConsent";
