#pragma once
#include "engine/data/fields.h"

// The kinds of ids by which the backend knows a player: an id that the device made up, or an account with a provider.
// The backend stores these numbers, so a new kind comes last.
ENUM(LoginKinds, CustomID, GooglePlay, Android, IOS, Apple, Facebook)
constexpr bool IsSocial(LoginKinds kind) {
    return kind == LoginKinds::GooglePlay || kind == LoginKinds::Apple || kind == LoginKinds::Facebook;
}
