#include <gtest/gtest.h>

#include "core/config/CampaignSettings.h"
#include "core/text/DateText.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "engine/base/game.h"
#include "engine/draw/sprites.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/offers/OfferSettings.h"
#include "shop/purchases/IAPData.h"
#include "support/content_folder.h"
#include "support/driver.h"
#include "support/log_recorder.h"

namespace offer_content {

TEST(Content, OffersHaveTheirPicturesAndThoseOfTheMainCampaignEnd) {
    Game game;
    SpriteLibrary sprites;
    for (const std::string& address : ContentFiles::addresses("GameData/")) {
        const OfferData* offer = Asset<OfferData>(address).get();
        if (!offer) continue;
        EXPECT_TRUE(offer->OfferTitle) << address;
        for (const std::string& picture : {offer->BackgroundImageId, offer->IconImageId, offer->Picture()})
            EXPECT_FALSE(sprites.find(picture).path.empty()) << address << ": " << picture;
    }
    const OfferSettings& main = *Asset<CampaignSettings>("settings/app/MainCampaign")->OfferSettings;
    std::vector<TargetedOffers> lists{{{}, main.StageOffers}};
    for (const auto* more : {&main.TargetedOffers, &main.StartingOffers})
        lists.insert(lists.end(), more->begin(), more->end());
    for (const TargetedOffers& list : lists) {
        for (const Asset<OfferData>& offer : list.StageOffers)
            EXPECT_TRUE(offer->IsTimed || offer->IsOneTimePopup) << offer.name();
    }
}

TEST(Content, OffersHoldItemsOnlyOnceTheBagIsOpen) {
    const int bagOpens =
        Asset<SystemUnlockingSettings>("settings/core/Unlocks")->GetUnlockLevel(SystemUnlockingTypes::Consumables);
    for (const std::string& address : ContentFiles::addresses("GameData/shop/offers/")) {
        const OfferData* offer = Asset<OfferData>(address).get();
        if (!offer || offer->RequiredStage >= bagOpens) continue;
        for (const Asset<IAPData>& product : offer->AllIAPData)
            EXPECT_FALSE(product->Gives(RewardTypes::Consumable)) << product.name();
    }
}

// Only one offer of each type is live at a time. Looks at the calendar around the first date of each entry.
TEST(OfferContent, NoScheduledOfferReplacesAnother) {
    const auto typeOf = [](const OfferCalendarInfo& slot) {
        return slot.Offer ? slot.Offer->OfferType : OfferTypes::WeeklyOffers;
    };
    const auto entries = Asset<GlobalOfferSettings>("settings/shop/GlobalOffers")->AllScheduledOffers;
    for (const OfferCalendarData& entry : entries) {
        DateTime start;
        ASSERT_TRUE(TryConvertDateTime(entry.startTime, start));
        const Driver game({.level = lastQuarry, .date = start});
        const std::vector<OfferCalendarInfo>& slots = game.service<OfferCalendar>().Slots();
        for (const OfferCalendarInfo& slot : slots) {
            for (const OfferCalendarInfo& next : slots) {
                const bool isReplaced = &next != &slot && typeOf(next) == typeOf(slot) &&
                                        slot.StartTime <= next.StartTime && next.StartTime < slot.EndTime;
                EXPECT_FALSE(isReplaced) << next.OfferID << " would replace " << slot.OfferID;
            }
        }
    }
}

TEST(OfferContent, WhatWouldHangOrThrowIsRefused) {
    const std::string gems = R"({"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Gem", "Amount": 1}})";
    const struct Row {
        std::string mistake, file, field, value;
    } rows[] = {
        {"", "Offer", "OfferValue", "2"},
        {"has no PurchaseLimit", "Product", "PurchaseLimit", "0"},
        {"MultiReward", "Product", "RewardGrantingType", R"("Direct")"},
        {"not in both", "Product", "OfferPurchaseType", R"("IAPOrXsolla")"},
        {"has no IAPProduct", "Product", "OfferPurchaseType", R"("IAP")"},
        {"disagree", "Offer", "isXsollaIAP", "true"},
        {"needs 1 to 2 rewards", "Product", "AllRewards", format("[{}, {}, {}]", gems, gems, gems)},
        {"cannot be granted", "Product", "AllRewards", R"([{"RewardType": "TimeSkip"}])"},
        {"needs 3 or more", "Offer", "OfferType", R"("TieredOffer")"},
        {"has no end", "Offer", "IsTimed", "false"},
        {"would come again and again", "Offer", "IsOneTimePopup", "true"},
        {"one entry without profiles", "Global", "CohortedScheduleOffersList", "[]"},
        {"one entry without profiles", "Global", "CohortedScheduleOffersList", "[{}, {}]"},
        {"names no offer", "Global", "AllScheduledOffers", R"([{"startTime": "01/01/24 00:00", "OfferID": "Other"}])"},
        {"needs a startTime", "Global", "AllScheduledOffers", R"([{"startTime": "Monday", "OfferID": "Offer"}])"},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.mistake);
        const auto file = [&](std::string name, std::map<std::string, std::string> fields) {
            if (name == row.file) fields[row.field] = row.value;
            std::string text;
            for (const auto& [field, value] : fields)
                text += format("{}\"{}\": {}", text.empty() ? "" : ", ", field, value);
            return std::pair("GameData/" + name + ".json", "{" + text + "}");
        };
        Game game;
        const ContentFolder content{
            file("Product", {{"type", R"("IAPData")"},
                             {"PurchaseLimit", "1"},
                             {"OfferPurchaseType", R"("Currency")"},
                             {"RewardGrantingType", R"("MultiReward")"},
                             {"AllRewards", format("[{}]", gems)}}),
            file("Offer", {{"type", R"("OfferData")"},
                           {"OfferType", R"("ChainOffer")"},
                           {"AllIAPData", R"(["./Product"])"},
                           {"IsTimed", "true"},
                           {"ExpireInHours", "1"}}),
            file("Campaign", {{"type", R"("OfferSettings")"}, {"StageOffers", R"(["./Offer"])"}}),
            file("Global", {{"type", R"("GlobalOfferSettings")"},
                            {"CohortedScheduleOffersList", "[{}]"},
                            {"AllScheduledOffers", R"([{"startTime": "01/01/24 00:00", "OfferID": "Offer"}])"}})};
        LogRecorder log;
        Asset<OfferSettings>("GameData/Campaign").get();
        Asset<GlobalOfferSettings>("GameData/Global").get();
        EXPECT_EQ(log.text().empty(), row.mistake.empty()) << log.text();
        EXPECT_NE(log.text().find(row.mistake), std::string::npos) << log.text();
    }
}

}  // namespace offer_content
