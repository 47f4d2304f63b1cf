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

// An offer: the products that it sells (its sub-offers), what starts it, how long it lasts and how it looks. Its id is
// the name of its file, which lies anywhere below content/GameData.
struct OfferData : AssetObject {
    // How many rewards and tiers fit into the popups.
    static constexpr size_t MostRewards = 4, MostRewardsOfChainStep = 2, MostRewardsOfTier = 3, Tiers = 3;

    bool IsOneTimePopup = false;  // the offer is shown once, and ends with its popup
    OfferTypes OfferType{};       // AllActiveOffers has at most one of each type
    enum OfferVisualTypes OfferVisualTypes {};
    int PurchaseLimit = 0;  // for all sub-offers together; 0 if only their own limits count
    std::vector<Asset<IAPData>> AllIAPData;
    bool isXsollaIAP = false;  // sold in the web shop

    bool ResetsAfterUse = false;  // the offer comes back after it has expired, but not after it was sold out
    int HoursUntilReset = 0;

    ConditionalTypes StageCondition{};
    int RequiredStage = 0;  // a level, counted from 1
    bool RequiresCheckPoint = false;
    int RequiredCheckpoint = 0;  // how many gates are open when the offer starts
    bool RequiresFactory = false;
    std::string RequiredFactoryID;  // the building whose activation starts the offer

    bool IsPermanent = false, IsTiedToLTE = false, IsTimed = false;
    float ExpireInHours = 0;

    bool TriggerOnOfferStartPushNotification = false, TriggerOnOfferEndingPushNotification = false;
    std::vector<PushNotificationDisplayData> OnOfferStartPushNotificationDisplays;
    float EndingPushNotificationBufferTimeInMins = 0;
    std::vector<PushNotificationDisplayData> OnOfferEndingPushNotificationDisplays;

    std::vector<LinkedOfferReference> LinkedOffers;  // these offers are used up together with this one

    LocID OfferTitle, OfferSubTitle;
    int OfferValue = 0;          // the worth of the offer, as a multiple of its price
    float PopupDelayInMins = 0;  // minutes until the popup may open by itself; 0 for never
    std::string BackgroundImageId, IconImageId;
    std::string PictureImageId;  // a larger picture; if it is empty, the icon is shown instead
    AssetReference UIParticle;
    float LastChancePopupMinsRemaining = 0;  // how long before the end the popup opens once more; 0 for never
    LocID LastChancePopupTitleOverride, LastChancePopupSubTitleOverride;

    static Asset<OfferData> Find(std::string_view id);  // empty for an unknown id

    const std::string& Picture() const { return PictureImageId.empty() ? IconImageId : PictureImageId; }
    bool MeetsStageRequirement(int level) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// Returns whether the reward can share a tile with another reward. Some kinds have a large tile of their own.
bool CanShareATile(const RewardHolder& reward);
