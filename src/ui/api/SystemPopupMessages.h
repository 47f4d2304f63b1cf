#pragma once

struct UIShowErrorPopupEvent {};  // an unrecoverable error: the player has to quit
struct SlowInternetEvent {};      // startup takes much longer than expected

// Startup cannot continue, but retrying may help. `Reason` is a localisation key.
struct UIShowTryAgainPopupEvent {
    const char* Reason = "";
};

struct UIShowForceUpdatePopupEvent {};  // this build is too old and has to be updated

// The game has to be restarted to load a new remote configuration or another save. `Reason` is a localisation key.
struct UIShowForceReopenAppPopupEvent {
    const char* Reason = "Reopen_Body";
};
