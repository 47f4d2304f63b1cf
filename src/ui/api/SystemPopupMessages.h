#pragma once

struct UIShowErrorPopupEvent {};  // something went wrong that the player can only end the game after
struct SlowInternetEvent {};      // the start takes much longer than it should

// The start waits for something on this machine that may change. The reason is the key of a text.
struct UIShowTryAgainPopupEvent {
    const char* Reason = "";
};

struct UIShowForceUpdatePopupEvent {};  // this build is too old to go on

// There is something that only a start loads: a remote configuration, or another save. The reason is the key of a text.
struct UIShowForceReopenAppPopupEvent {
    const char* Reason = "Reopen_Body";
};
