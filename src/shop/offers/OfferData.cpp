#include "shop/offers/OfferData.h"

#include <algorithm>

#include "shop/purchases/IAPData.h"

CONTENT(OfferData, IsOneTimePopup, OfferType, OfferVisualTypes, PurchaseLimit, AllIAPData, isXsollaIAP, ResetsAfterUse,
        HoursUntilReset, StageCondition, RequiredStage, RequiresCheckPoint, RequiredCheckpoint, RequiresFactory,
        RequiredFactoryID, IsPermanent, IsTiedToLTE, IsTimed, ExpireInHours, TriggerOnOfferStartPushNotification,
        TriggerOnOfferEndingPushNotification, OnOfferStartPushNotificationDisplays,
        EndingPushNotificationBufferTimeInMins, OnOfferEndingPushNotificationDisplays, LinkedOffers, OfferTitle,
        OfferSubTitle, OfferValue, PopupDelayInMins, BackgroundImageId, IconImageId, PictureImageId, UIParticle,
        LastChancePopupMinsRemaining, LastChancePopupTitleOverride, LastChancePopupSubTitleOverride)

Asset<OfferData> OfferData::Find(std::string_view id) {
    for (const std::string& address : ContentFiles::addresses("GameData/")) {
        if (nameIn(address) != id) continue;
        if (const Asset<OfferData> offer(address); offer) return offer;
    }
    return {};
}

bool OfferData::MeetsStageRequirement(int level) const {
    switch (StageCondition) {
        case ConditionalTypes::Equals: return level == RequiredStage;
        case ConditionalTypes::EqualToOrGreaterThan: return level >= RequiredStage;
        case ConditionalTypes::EqualToOrLessThan: return level <= RequiredStage;
        case ConditionalTypes::GreaterThan: return level > RequiredStage;
        case ConditionalTypes::LessThan: return level < RequiredStage;
    }
    return false;
}

bool CanShareATile(const RewardHolder& reward) {
    using enum RewardTypes;
    const RewardTypes kind = reward.RewardType;
    return kind != Worker && kind != Chest && kind != SpecificCard && kind != SpecificMetaWumble;
}

static std::string RewardsMistake(const OfferData& offer, const std::vector<RewardHolder>& rewards) {
    const bool isChain = offer.OfferType == OfferTypes::ChainOffer, isTier = offer.OfferType == OfferTypes::TieredOffer;
    const size_t places = isChain  ? OfferData::MostRewardsOfChainStep
                          : isTier ? OfferData::MostRewardsOfTier
                                   : OfferData::MostRewards;
    if (rewards.empty() || rewards.size() > places) return format("needs 1 to {} rewards", places);
    const bool hasPair = rewards.size() == OfferData::MostRewards;
    if (hasPair && !(CanShareATile(rewards[2]) && CanShareATile(rewards[3])))
        return "needs others than workers, chests, cards and Wumbles as its third and fourth reward: they share a tile";
    return "";
}

static std::string SubOfferMistake(const OfferData& offer, const IAPData& product) {
    const OfferPurchaseTypes way = product.OfferPurchaseType;
    if (product.PurchaseLimit <= 0) return "has no PurchaseLimit, so nobody can buy it";
    if (product.RewardGrantingType != RewardGrantingTypes::MultiReward) return "must be granted as MultiReward";
    if (way == OfferPurchaseTypes::IAPOrXsolla) return "must be sold in the store or in the web shop, not in both";
    if (way == OfferPurchaseTypes::IAP && !product.IAPProduct) return "has no IAPProduct";
    if (offer.isXsollaIAP != (way == OfferPurchaseTypes::Xsolla)) return "and isXsollaIAP disagree about the web shop";
    const bool isGiven = way == OfferPurchaseTypes::Free || way == OfferPurchaseTypes::AdWatch;
    if (isGiven && offer.OfferType != OfferTypes::ChainOffer) return "needs a price: only chains give things away";
    if (way == OfferPurchaseTypes::Xsolla &&
        (offer.OfferType == OfferTypes::ChainOffer || offer.OfferType == OfferTypes::TieredOffer))
        return "is sold in the web shop, which chains and tiers cannot do";
    return RewardsMistake(offer, product.AllRewards);
}

void OfferData::Loaded(const Json& json, FieldReader& reader) {
    const size_t fewest = OfferType == OfferTypes::TieredOffer ? Tiers : 1;
    if (AllIAPData.size() < fewest) reader.error(json, format("needs {} or more sub-offers in AllIAPData", fewest));
    if (IsTimed && ExpireInHours <= 0) reader.error(json, "is timed, and needs ExpireInHours");
    for (const Asset<IAPData>& product : AllIAPData) {
        const std::string mistake = product ? SubOfferMistake(*this, *product) : "is no IAPData";
        if (!mistake.empty()) reader.error(json, format("the sub-offer '{}' {}", product.name(), mistake));
    }
}
