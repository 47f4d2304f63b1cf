#pragma once
#include "outside/signin/LocalSignIn.h"
#include "support/driver.h"

// Signs the player in to Google Play, and remembers the sign-in for later starts.
inline void signIn(Driver& game) {
    auto& signIn = game.service<LocalSignIn>();
    signIn.Next = LocalSignIn::Outcomes::Succeed;
    run(signIn.Authenticate(LoginKinds::GooglePlay, false));
    game.wait(0.5);
    signIn.Remember(LoginKinds::GooglePlay, true);
}
