#pragma once

// These messages play the drop board's sounds. The crowd runner also uses those for the countdown and claimed rewards.
struct JDTimerCountingEvent {};
struct JDTimerGoEvent {};
struct JDCartMoveSFXEvent {};
struct JDCoinDropSFXEvent {};
struct JDCoinClaimSFXEvent {};
struct JDCoinDestroySFXEvent {};
struct JDCoinGiantSFXEvent {};
struct JDCoinLaunchSFXEvent {};
struct JDCoinMissSFXEvent {};
struct JDCoinMultiplySFXEvent {};
struct JDGateBreakSFXEvent {};
struct JDMysteryGateSFXEvent {};
struct JDRewardClaimSFXEvent {};

struct JDTriggerEndGameEvent {};  // the game on the drop board is over

// Shows or hides the tutorial hand, in either mini-game.
struct JDTriggerFTUEHandEvent {
    bool Start = false;
};
