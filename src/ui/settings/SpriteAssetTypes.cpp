#include "ui/settings/SpriteAssetTypes.h"

#include "core/types/RewardTypes.h"

std::string SpriteAssetTypes::ChestSpriteIds(ChestTypes chest) {
    switch (chest) {
        case ChestTypes::Wooden: return "wooden_chest";
        case ChestTypes::Iron: return "iron_chest";
        case ChestTypes::Bronze: return "bronze_chest";
        case ChestTypes::Silver: return "silver_chest";
        case ChestTypes::Golden: return "golden_chest";
        case ChestTypes::Royal: return "royal_chest";
        case ChestTypes::Ancient: return "ancient_chest";
        case ChestTypes::Uncommon: return "uncommon_chest";
        case ChestTypes::Rare: return "rare_chest";
        case ChestTypes::Epic: return "epic_chest";
        case ChestTypes::Legendary: return "legendary_chest";
        default: return "";
    }
}
