#pragma once

struct LeaderboardPlayerBracketUpdatedEvent {};  // the player's rank was recalculated
struct LeaderboardClaimResultEvent {};           // triggers a celebration sound, such as for the final rank
struct UIShowLTELeaderboardAndRewardsPopupEvent {
    bool ShowLeaderboardOnOpening = false;  // if false, the popup opens with the rewards
};
