#pragma once

// What is heard of the drop board. The count-down and the claimed reward are those of all mini-games.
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

struct JDTriggerEndGameEvent {};  // the last coin is down

// Shows or hides the hand that says how to play, in either mini-game.
struct JDTriggerFTUEHandEvent {
    bool Start = false;
};
