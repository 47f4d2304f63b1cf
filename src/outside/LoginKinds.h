#pragma once
#include "engine/data/fields.h"

// The ways to log in: with a device ID, or with an account from a provider. The backend stores the numeric values, so
// add new kinds at the end.
ENUM(LoginKinds, CustomID, GooglePlay, Android, IOS, Apple, Facebook)
constexpr bool IsSocial(LoginKinds kind) {
    return kind == LoginKinds::GooglePlay || kind == LoginKinds::Apple || kind == LoginKinds::Facebook;
}
