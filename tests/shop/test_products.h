#pragma once
#include "support/driver.h"

// Returns the content files of "TestBundle", which contains 400 gems, a time skip and 70 elixir. The store and the web
// shop sell it for 1.99.
inline ContentTexts testBundle() {
    return {{"GameData/shop/store/test_bundle.json",
             R"({"type": "IAPProduct", "generalProductId": "test_bundle", "metaData": {"price": 1.99}})"},
            {"GameData/shop/products/TestBundle.json", R"({"type": "IAPData", "RewardGrantingType": "MultiReward",
              "IAPProduct": "GameData/shop/store/test_bundle", "XsollaProduct": "GameData/shop/store/test_bundle",
              "AllRewards": [
                {"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Gem", "Amount": 400}},
                {"RewardType": "Consumable", "RewardData": {"VariantId": 41010, "Count": 1}},
                {"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Elixir", "Amount": 70}}]})"}};
}
