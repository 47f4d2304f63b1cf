#pragma once
#include "core/config/CampaignSettings.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "support/driver.h"

// Returns a player whose tabs are unlocked by the level alone.
inline Player playerWithTabs(int level) {
    return {.level = level, .prepare = [](Scope&) {
                Asset<CampaignSettings>("settings/app/MainCampaign")
                    ->SystemUnlockingSettings->AllSystemsForcedLocked.clear();
            }};
}

// Returns the content files of three side buttons on the left, as three features would add them. The buttons are not in
// alphabetical order.
inline ContentTexts threeSideButtons() {
    return {
        {"widgets/one/hud/left/Gift.json", R"({"use": "hud/GroupButton", "vars": {"order": -3, "text": "2h 14m"}})"},
        {"widgets/two/hud/left/Ticket.json",
         R"({"use": "hud/GroupButton", "vars": {"order": -2, "icon": "pass", "key": "Free_rwygudh"}})"},
        {"widgets/three/hud/left/Cake.json",
         R"({"use": "hud/GroupButton", "vars": {"order": 1000, "icon": "side_wheel", "hasCaption": false}})"}};
}
