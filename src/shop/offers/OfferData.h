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

// A bundle of products, its sub-offers, with what brings it, how long it stays and how it looks. Its id is the name of
// its file, which lies anywhere below content/GameData.
struct OfferData : AssetObject {
    // What the popups have room for.
    static constexpr size_t MostRewards = 4, MostRewardsOfChainStep = 2, MostRewardsOfTier = 3, Tiers = 3;

    bool IsOneTimePopup = false;  // shown once, and gone with its popup
    OfferTypes OfferType{};       // one offer of each type is live at most
    enum OfferVisualTypes OfferVisualTypes {};
    int PurchaseLimit = 0;  // over all sub-offers; 0 for none but their own
    std::vector<Asset<IAPData>> AllIAPData;
    bool isXsollaIAP = false;  // sold in the web shop

    bool ResetsAfterUse = false;  // when it has expired; one that was bought never comes back
    int HoursUntilReset = 0;

    ConditionalTypes StageCondition{};
    int RequiredStage = 0;  // a level, counted from 1
    bool RequiresCheckPoint = false;
    int RequiredCheckpoint = 0;  // gates opened
    bool RequiresFactory = false;
    std::string RequiredFactoryID;  // the building whose activation brings it

    bool IsPermanent = false, IsTiedToLTE = false, IsTimed = false;
    float ExpireInHours = 0;

    bool TriggerOnOfferStartPushNotification = false, TriggerOnOfferEndingPushNotification = false;
    std::vector<PushNotificationDisplayData> OnOfferStartPushNotificationDisplays;
    float EndingPushNotificationBufferTimeInMins = 0;
    std::vector<PushNotificationDisplayData> OnOfferEndingPushNotificationDisplays;

    std::vector<LinkedOfferReference> LinkedOffers;  // used up together with it

    LocID OfferTitle, OfferSubTitle;
    int OfferValue = 0;          // how many times its price it is worth
    float PopupDelayInMins = 0;  // of play, until its popup opens by itself; 0 for never
    std::string BackgroundImageId, IconImageId;
    std::string PictureImageId;  // for where there is room; without one, the icon
    AssetReference UIParticle;
    float LastChancePopupMinsRemaining = 0;  // 0 for no last chance
    LocID LastChancePopupTitleOverride, LastChancePopupSubTitleOverride;

    static Asset<OfferData> Find(std::string_view id);  // empty for an unknown one

    const std::string& Picture() const { return PictureImageId.empty() ? IconImageId : PictureImageId; }
    bool MeetsStageRequirement(int level) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// In a popup with much room. Some kinds have a large tile of their own.
bool CanShareATile(const RewardHolder& reward);
