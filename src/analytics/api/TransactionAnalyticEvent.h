#pragma once
#include <memory>
#include <optional>
#include <variant>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/OfferTypes.h"
#include "core/types/RewardTypes.h"
#include "core/util/OrderedMap.h"

class AssetObject;
struct ChestRewardContents;
struct RewardData;
struct RewardResults;

ENUM(TransactionClassificationTypes, FromCheatMenu = 1, FromStartingNewLevel = 2, FromIncomeGenerator = 4,
     FromDestroyedObstacle = 8, FromCrate = 16, FromRewardWheel = 32, FromFTUE = 64, FromChest = 128, FromStore = 256,
     FromIAP = 512, FromBridging = 1024, FromOffers = 2048, FromSurvey = 4096, FromPetReactivation = 8192,
     FromBoneRaceFinalRewards = 16384, FromBonusBoxGemPurchases = 32768, FromXsolla = 65536,
     FromDerizurodoruExtension = 131072, CurrencyGranterClassification = 4223)
FLAGS(TransactionClassificationTypes)

ENUM(TransactionCategoryTypes, SOFT, HARD, FAILEDIAP)

struct StoreProductRef {
    std::string ProductId;  // the product ID in the store or web shop; the OfferID if no real money was paid
};

struct BoughtBoneReward {  // a reward bought after the bone race had ended
    std::shared_ptr<const RewardData> Reward;
    int BoneNumber = 0;
};

// What was delivered in a transaction. The map contains amounts, keyed by the name of the card, item or resource.
using TransactionProduct =
    std::variant<std::monostate, CurrencyAmounts, OrderedMap<std::string, double>, ChestTypes,
                 std::shared_ptr<const ChestRewardContents>, std::shared_ptr<const RewardData>,
                 std::shared_ptr<const RewardResults>, StoreProductRef, std::vector<BoughtBoneReward>>;

struct ProductDetailsStruct {
    TransactionProduct ProductRef;
    // These members are only used for real-money purchases.
    const AssetObject* IAPData = nullptr;
    std::string ReceiptOrderID, PriceCurrencyCode;
    OfferPurchaseTypes ForcedPurchaseType{};  // how the player paid, if the product can be bought in two ways
};

struct ProductParameters {
    std::string sku = "N/A";
    int64_t quantity = 1;
    std::string name = "N/A", category = "N/A", type = "N/A", source = "N/A", Duration = "N/A", Limit = "N/A",
                ExpirationType = "N/A", AvailableTime = "N/A", SubOfferPlacement = "N/A", SubOfferID = "N/A";
    FIELDS(sku, quantity, name, category, type, source, Duration, Limit, ExpirationType, AvailableTime,
           SubOfferPlacement, SubOfferID)
};

struct TransactionAnalyticEvent {
    TransactionClassificationTypes TransactionClassification{};
    std::string TransactionID;
    TransactionMethodTypes TransactionMethod = TransactionMethodTypes::SOURCE;
    TransactionCategoryTypes TransactionCategory = TransactionCategoryTypes::SOFT;
    ProductDetailsStruct ProductDetails;
    std::optional<struct ProductParameters> ProductParameters;
    std::string FailedReason;
    std::optional<CurrencyAmounts> PricePaid;
};
