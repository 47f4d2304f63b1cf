#pragma once
#include <map>
#include <string>
#include <vector>

struct UpgradedItemAnalyticEvent {
    std::string ObjectID, ObjectType, ObjectName, ObjectRarity;
    std::map<std::string, double> UpgCost;
    long UpgStartLv = 0, UpgEndLv = 0;  // levels before and after the upgrade, as displayed to the player
    std::string ObjectSource = "Default";
    std::vector<std::string> SpecialTags;
};
