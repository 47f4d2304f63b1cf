#pragma once

struct LeaderboardPlayerBracketUpdatedEvent {};  // the player's place was worked out anew
struct LeaderboardClaimResultEvent {};           // the final placement is shown
struct UIShowLTELeaderboardAndRewardsPopupEvent {
    bool ShowLeaderboardOnOpening = false;  // if false, the popup opens with the rewards
};
