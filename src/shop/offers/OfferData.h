#pragma once
#include "core/text/LocID.h"
#include "core/types/CohortTypes.h"
#include "core/types/OfferTypes.h"
#include "presentation/assets/AssetReference.h"

struct IAPData;
struct RewardHolder;

struct PushNotificationDisplayData {
    LocID DisplayName, DescriptionName;
    FIELDS(DisplayName, DescriptionName)
};

struct LinkedOfferReference {
    std::string OfferID;
    FIELDS(OfferID)
};

// Defines an offer: the products that it sells (its sub-offers), its start conditions, duration and appearance. Its id
// is the name of its file, which can be anywhere under content/GameData.
struct OfferData : AssetObject {
    // The number of rewards and tiers that the popups have room for.
    static constexpr size_t MostRewards = 4, MostRewardsOfChainStep = 2, MostRewardsOfTier = 3, Tiers = 3;

    bool IsOneTimePopup = false;  // the popup is shown once, and the offer ends when it closes
    OfferTypes OfferType{};       // AllActiveOffers has at most one offer of each type
    enum OfferVisualTypes OfferVisualTypes {};
    int PurchaseLimit = 0;  // total for all sub-offers; 0 if only their own limits apply
    std::vector<Asset<IAPData>> AllIAPData;
    bool isXsollaIAP = false;  // sold in the web shop

    bool ResetsAfterUse = false;  // the offer can start again after it expires, but not after it sells out
    int HoursUntilReset = 0;

    ConditionalTypes StageCondition{};
    int RequiredStage = 0;  // a level, counted from 1
    bool RequiresCheckPoint = false;
    int RequiredCheckpoint = 0;  // number of open gates at which the offer starts
    bool RequiresFactory = false;
    std::string RequiredFactoryID;  // the building whose activation starts the offer

    bool IsPermanent = false, IsTiedToLTE = false, IsTimed = false;
    float ExpireInHours = 0;

    bool TriggerOnOfferStartPushNotification = false, TriggerOnOfferEndingPushNotification = false;
    std::vector<PushNotificationDisplayData> OnOfferStartPushNotificationDisplays;
    float EndingPushNotificationBufferTimeInMins = 0;
    std::vector<PushNotificationDisplayData> OnOfferEndingPushNotificationDisplays;

    std::vector<LinkedOfferReference> LinkedOffers;  // offers that are marked as used along with this one

    LocID OfferTitle, OfferSubTitle;
    int OfferValue = 0;          // advertised value, as a multiple of the price
    float PopupDelayInMins = 0;  // delay before the popup opens automatically; 0: never (one-time popups ignore this)
    std::string BackgroundImageId, IconImageId;
    std::string PictureImageId;  // larger image; if empty, the icon is used
    AssetReference UIParticle;
    float LastChancePopupMinsRemaining = 0;  // reopens the popup this many minutes before the offer ends; 0: never
    LocID LastChancePopupTitleOverride, LastChancePopupSubTitleOverride;

    static Asset<OfferData> Find(std::string_view id);  // empty for an unknown id

    const std::string& Picture() const { return PictureImageId.empty() ? IconImageId : PictureImageId; }
    bool MeetsStageRequirement(int level) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// Returns whether the reward can share a tile with another reward. Some types need a whole tile.
bool CanShareATile(const RewardHolder& reward);
