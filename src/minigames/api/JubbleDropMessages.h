#pragma once

// Each message plays a sound of the drop board. All mini-games use those of the count-down and of the claimed reward.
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

// Shows or hides the hand that says how to play, in either mini-game.
struct JDTriggerFTUEHandEvent {
    bool Start = false;
};
