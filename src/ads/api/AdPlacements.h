#pragma once
#include <string>

// Ad placement IDs: where in the game a video is offered.
struct AdPlacements {
    static constexpr const char *FREE_CHEST_AD = "Store_Free_Chest", *FREE_GEMS_AD = "Store_Free_Gems",
                                *OFFLINE_EARNING_AD = "Offline_Earning", *REWARD_WHEEL_AD = "Reward_Wheel",
                                *BONUSBOX_AD = "Bonus_Box", *TREATBOX_AD = "Treat_Box";

    static std::string GetPlacementID(const std::string& id);  // returns `id`, prefixed with "LTE_" during an event
};
