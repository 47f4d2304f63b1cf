#pragma once
#include "collections/api/MetaWumbleSettings.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/UISaveData.h"
#include "support/driver.h"

namespace wumbles {
inline constexpr ElementId Tuppet = 1501, Clovie = 1502, Whisket = 1503, Snoozel = 1504, Cracknel = 1505, Dunket = 1506,
                           Ribbin = 1507, Sorbie = 1508, Flosk = 1509, Fizzwick = 1510, Brulo = 1511, Twilick = 1512;

// Returns a player who owns these Wumbles (ID, level, spare copies) and has opened the Wumbles tab before.
//     Driver game(wumbles::player(9, {{wumbles::Tuppet, 3, 4}}, 500));
inline Player player(int level, std::vector<MetaWumbleSaveData> held, double syrup = 0) {
    return {.level = level, .save = [held, syrup](AccountData& account) {
                for (MetaWumbleSaveData each : held)
                    account.MainCampaignData->AllMetaWumbleSaveData->SaveDataList.emplace_back(std::move(each));
                account.MainCampaignData->Currencies[CurrencyTypes::Syrup] = syrup;
                account.UISaveData->Set(UISaveFlags::EnteredMagicWumbleScree, true);
            }};
}

inline MetaWumbleInstance& of(Driver& game, ElementId id) {
    return *game.service<MetaWumbleService>().GetWumbleInstance(id);
}
}  // namespace wumbles
