#pragma once

struct UIShowErrorPopupEvent {};  // after this error, the player can only end the game
struct SlowInternetEvent {};      // the start takes much longer than it should

// The start cannot go on, but another try may help. The reason is the key of a text.
struct UIShowTryAgainPopupEvent {
    const char* Reason = "";
};

struct UIShowForceUpdatePopupEvent {};  // this build is too old to go on

// The game must be started again, as only a start loads a new remote configuration or another save. The reason is the
// key of a text.
struct UIShowForceReopenAppPopupEvent {
    const char* Reason = "Reopen_Body";
};
