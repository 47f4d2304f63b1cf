#include "shop/offers/OfferData.h"

#include <algorithm>

#include "rewards/kinds/RewardKind.h"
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

static bool FitsSmallPlace(RewardTypes kind) {
    return kind == RewardTypes::DirectCurrency || kind == RewardTypes::Chest || kind == RewardTypes::Consumable;
}

static bool FitsOfferView(RewardTypes kind) {
    return FitsSmallPlace(kind) || kind == RewardTypes::Worker || kind == RewardTypes::SpecificCard ||
           kind == RewardTypes::SpecificMetaWumble;
}

static std::string RewardsMistake(const OfferData& offer, const std::vector<RewardHolder>& rewards) {
    const bool isChain = offer.OfferType == OfferTypes::ChainOffer, isTier = offer.OfferType == OfferTypes::TieredOffer;
    const size_t places = isChain  ? OfferData::MostRewardsOfChainStep
                          : isTier ? OfferData::MostRewardsOfTier
                                   : OfferData::MostRewards;
    if (rewards.empty() || rewards.size() > places) return format("needs 1 to {} rewards", places);
    for (size_t i = 0; i < rewards.size(); ++i) {
        const RewardTypes kind = rewards[i].RewardType;
        if (!rewards[i].RewardData || !(isChain || isTier ? FitsSmallPlace(kind) : FitsOfferView(kind)))
            return format("has a reward of the kind {}, which its popup cannot show", RewardKind::NameOf(kind));
        const bool sharesPlace = rewards.size() == OfferData::MostRewards && i >= 2;
        if (sharesPlace && kind != RewardTypes::DirectCurrency && kind != RewardTypes::Consumable)
            return "needs currencies or items as its third and fourth reward, which share a place";
    }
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
