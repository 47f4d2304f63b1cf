#include "analytics/handlers/EconomyAnalyticsReporter.h"

#include "analytics/api/GrantChestAnalyticEvent.h"
#include "analytics/handlers/TransactionReport.h"
#include "analytics/parameters/AnalyticText.h"
#include "analytics/parameters/NodeParameters.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "engine/base/utf8.h"
#include "localisation/LocManager.h"

EconomyAnalyticsReporter::EconomyAnalyticsReporter() {
    Report(&EconomyAnalyticsReporter::Event_TransactionAnalyticEvent);
    Report(&EconomyAnalyticsReporter::Event_ClaimAnalyticEvent);
    Report(&EconomyAnalyticsReporter::Event_GrantChestAnalyticEvent);
}

// Returns the names of the flags in `set`, such as "FromChest, FromIAP".
static std::string ClassificationText(TransactionClassificationTypes set) {
    using Classes = TransactionClassificationTypes;
    if (set == Classes{} || set == Classes::CurrencyGranterClassification) return enumName(set);
    std::string text;
    for (int bit = 1; bit <= int(set); bit *= 2) {
        if (int(set) & bit) text += (text.empty() ? "" : ", ") + enumName(Classes(bit));
    }
    return text;
}

void EconomyAnalyticsReporter::Event_TransactionAnalyticEvent(const TransactionAnalyticEvent& transaction) {
    if (TransactionReport::IsOnlyGold(transaction)) return;
    constexpr size_t longestReason = 500, shortenedReason = 450;
    std::string_view reason = transaction.FailedReason;
    if (firstCharacters(reason, longestReason) != reason) reason = firstCharacters(reason, shortenedReason);
    const auto orNone = [](std::string_view text) { return text.empty() ? "N/A" : text; };
    TransactionReport report(transaction, *_activeCampaign, *_campaignProgress, *_elements);
    Send("transactionEvent",
         {{"transactionID", orNone(transaction.TransactionID)},
          {"transactionCategory", enumName(transaction.TransactionCategory)},
          {"transactionMethod", enumName(transaction.TransactionMethod)},
          {"transactionClassification", OfCampaign(ClassificationText(transaction.TransactionClassification))},
          {"transactionParameters", toJson(report.Parameters)},
          {"productParameters", toJson(transaction.ProductParameters)},
          {"productDelivered", std::move(report.Delivered)},
          playerWallet,
          Identity,
          Cohorts,
          {"errorLogs", orNone(reason)},
          playerProgressionSummary,
          Parallel,
          consumableWallet});
}

void EconomyAnalyticsReporter::Event_ClaimAnalyticEvent(const ClaimAnalyticEvent& claim) {
    Send("claimEvent", {{"transactionMethod", enumName(claim.TransactionMethod)},
                        stageNumber,
                        {"claimSource", OfCampaign(claim.ClaimSource)},
                        {"claimSourceParameters", claim.ClaimSourceParameters},
                        {"claimParameters", claim.Rewards},
                        stageStatus,
                        stageSummary,
                        modifierParameters,
                        playerWallet,
                        Identity,
                        Cohorts,
                        playerProgressionSummary,
                        Parallel,
                        consumableWallet});
}

void EconomyAnalyticsReporter::Event_GrantChestAnalyticEvent(const GrantChestAnalyticEvent& grant) {
    using enum ChestCollectionMethodTypes;
    const ChestRewardContents& chest = *grant.ChestRewardContentsArgs;
    Json source = chest.ClaimSourceParameters;
    if (source.isNull()) {
        const bool isFromCell = chest.CollectionMethod == FromGround || chest.CollectionMethod == FromActivation;
        source = isFromCell ? toJson(NodeParameters::At(chest.CollectionMapPos, _timeService->Now())) : "n/a";
    }
    Event_ClaimAnalyticEvent({.ClaimSource = enumName(chest.CollectionMethod),
                              .ClaimSourceParameters = std::move(source),
                              .Rewards = RewardsOf(chest, grant.ForceMainCampaign)});
}

Json EconomyAnalyticsReporter::RewardsOf(const ChestRewardContents& chest, bool forceMainCampaign) const {
    const std::string type = enumName(chest.ChestType);
    Json rewards = JsonObject("sourceID", type + "_Chest");
    const auto add = [&](Json entry) { rewards.set(format("r{}", rewards.size()), std::move(entry)); };
    add(JsonObject("value", 1, "type", "chest", "name", type + " Chest", "rarity", type));

    for (const auto& [currency, amount] : chest.CurrencyRewards) {
        if (amount <= 0) continue;
        const std::string value =
            currency == CurrencyTypes::Gold ? ToScientificNotation(amount) : ToGeneralString(amount);
        add(JsonObject("value", value, "type", LowerCaseName(currency)));
    }
    for (const auto& [rarity, cards] : chest.CardRewards) {
        for (const bool ofEvents : {false, true}) {
            int amount = 0;
            for (const CardCopies& card : cards) {
                if (card.Amount > 0 && ContainsIgnoringCase(card.Id, "lte_") == ofEvents) amount += card.Amount;
            }
            if (amount == 0) continue;
            add(JsonObject("rarity", LowerCaseName(rarity), "type", ofEvents ? "lte_card" : "card", "amount", amount));
        }
    }
    const char* campaign = forceMainCampaign ? ConfigService::DEFAULT_ID : "";
    for (const auto& [rarity, wumbles] : chest.MetaWumbleRewards) {
        for (const MetaWumbleCopies& copies : wumbles) {
            if (copies.Amount <= 0) continue;
            Json name;
            if (const auto* wumble = _wumbles ? _wumbles->GetWumbleInstance(copies.Id, campaign) : nullptr)
                name = LocManager::GetTextViaLocHashID(wumble->Data.DisplayName, LocLanguages::English);
            add(JsonObject("amount", std::to_string(copies.Amount), "rarity", LowerCaseName(rarity), "wumbleName",
                           name));
        }
    }
    return rewards;
}
