#pragma once

struct LeaderboardClaimResultEvent {};  // the final placement is shown
struct UIShowLTELeaderboardAndRewardsPopupEvent {
    bool ShowLeaderboardOnOpening = false;  // else the rewards
};
