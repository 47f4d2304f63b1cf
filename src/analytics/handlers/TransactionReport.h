#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"

class ActiveCampaign;
class CampaignProgress;
class GlobalElementRegister;
struct IAPData;

struct TransactionParameters {
    std::string currency = "N/A", convertedFrom = "N/A", pricePaid = "N/A", priceActual = "N/A", priceDiscount = "N/A",
                goldPaid = "N/A", transactionReceipt = "N/A", transactionSDKVersion = "N/A";
    FIELDS(currency, convertedFrom, pricePaid, priceActual, priceDiscount, goldPaid, transactionReceipt,
           transactionSDKVersion)
};

// Builds the analytics parameters for what a transaction cost and delivered. The constructor may throw if the type of
// the product does not match the transaction's classification.
class TransactionReport {
public:
    // Returns whether a transaction has granted nothing but gold. Such transactions are too frequent to be reported.
    static bool IsOnlyGold(const TransactionAnalyticEvent& transaction);

    TransactionReport(const TransactionAnalyticEvent& transaction, const ActiveCampaign& campaign,
                      const CampaignProgress& progress, const GlobalElementRegister& elements);

    TransactionParameters Parameters;
    Json Delivered = Json::object();

private:
    using NamedAmounts = OrderedMap<std::string, double>;

    bool Is(TransactionClassificationTypes any) const { return int(_transaction.TransactionClassification & any); }
    const IAPData& StoreProduct() const;
    void DescribePrice();
    void DescribeSinglePrice();
    void DescribeProduct();
    void Deliver(Json entry);
    void DeliverCurrency(CurrencyTypes currency, const std::string& name, double amount);
    void DeliverChest(ChestTypes type);
    void DeliverBridged(const std::string& name, double amount);
    void DeliverItem(const std::string& name, double amount);
    void DeliverReward(const RewardData& reward);
    Json GetRewardParams(const RewardData& reward) const;

    const TransactionAnalyticEvent& _transaction;
    const ActiveCampaign& _campaign;
    const CampaignProgress& _progress;
    const GlobalElementRegister& _elements;
};
