#include "backend/game/SavePartitions.h"

// Parts are extracted from the save in this order, so a later part contains only what the earlier ones have left.
static const struct Partition {
    const char* key;
    std::vector<const char*> paths;
} partitions[] = {
    {"SavePart_LevelData",
     {"PlayerAccountData.MainCampaignData.CurrentLevelState", "PlayerAccountData.MainCampaignData.Currencies",
      "PlayerAccountData.MainCampaignData.VizeDozidSaveData"}},
    {"SavePart_CampaignMediumFrequency",
     {"PlayerAccountData.MainCampaignData.AllCardData", "PlayerAccountData.MainCampaignData.FTUESoftReminderSaveData",
      "PlayerAccountData.MainCampaignData.JubbleBonesSaveData",
      "PlayerAccountData.MainCampaignData.AllMetaWumbleSaveData"}},
    {"SavePart_LTEMediumFrequency",
     {"PlayerAccountData.ActiveLTEData.A.AllCardData", "PlayerAccountData.ActiveLTEData.A.FTUESoftReminderSaveData",
      "PlayerAccountData.ActiveLTEData.A.JubbleBonesSaveData",
      "PlayerAccountData.ActiveLTEData.A.AllMetaWumbleSaveData"}},
    {"SavePart_LTELevelState",
     {"PlayerAccountData.ActiveLTEData.A.CurrentLevelState", "PlayerAccountData.ActiveLTEData.A.Currencies",
      "PlayerAccountData.ActiveLTEData.A.VizeDozidSaveData", "PlayerAccountData.ActiveLTEData.G"}},
    {"SavePart_HighFrequencyData",
     {"PlayerAccountData.AnalyticsSaveData", "PlayerAccountData.SaveVersion", "PlayerAccountData.Currencies",
      "PlayerAccountData.CohortingTrackingSaveData", "PlayerAccountData.MainCampaignData.LastSavedTime",
      "PlayerAccountData.ActiveLTEData.A.LastSavedTime", "PlayerAccountData.BattlePassSaveData"}},
    {"SavePart_CampaignData", {"PlayerAccountData.MainCampaignData"}},
    {"SavePart_LTEData", {"PlayerAccountData.ActiveLTEData"}},
};
static constexpr const char* rest = "SavePart_Other";

std::vector<std::string> SavePartitionKeys() {
    std::vector<std::string> keys;
    for (const Partition& partition : partitions) keys.push_back(partition.key);
    keys.push_back(rest);
    return keys;
}

// Moves the branch at this path to the same path in another tree. Returns false if there is no such branch.
static bool moveBranch(std::string_view path, Json& from, Json& to) {
    const size_t dot = path.find('.');
    const std::string_view name = path.substr(0, dot);
    Json* source = from.find(name);
    if (!source) return false;
    if (dot == path.npos) {
        to.set(name, std::move(*source));
        return from.remove(name);
    }
    if (!source->isObject()) return false;
    path.remove_prefix(dot + 1);
    if (Json* target = to.find(name)) return moveBranch(path, *source, *target);
    Json target = Json::object();
    if (!moveBranch(path, *source, target)) return false;
    to.set(name, std::move(target));
    return true;
}

Json SplitSave(Json save) {
    Json parts = Json::object();
    for (const Partition& partition : partitions) {
        Json part = Json::object();
        for (const char* path : partition.paths) moveBranch(path, save, part);
        parts.set(partition.key, std::move(part));
    }
    parts.set(rest, std::move(save));
    return parts;
}
