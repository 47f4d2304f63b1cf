#include "debug/pages/shop/OfferPrinter.h"

#include <algorithm>
#include <span>

#include "backend/cohorting/CohortingService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/DateText.h"
#include "core/text/NumberText.h"
#include "debug/pages/PrintoutWords.h"
#include "events/api/ILTEService.h"
#include "events/api/LTESettings.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/purchases/IAPData.h"

static constexpr size_t OfferRule = 55;
static constexpr size_t MostNamesInOneBlock = 50, BlocksOfLongOffer = 4;

static PrintoutBuilder& OfferSection(PrintoutBuilder& block, std::string_view title) {
    return block.rule(OfferRule).line("{}", title).rule(OfferRule);
}

static void AddRewardLines(PrintoutBuilder& block, const std::vector<RewardHolder>& rewards) {
    for (const RewardHolder& reward : rewards) block.line("{}", RewardKind::FormatAllRewardsForDebugLog(reward));
    if (rewards.empty()) block.line("None");
}

const LTESettings* OfferPrinter::EventBeingPlayed() const {
    if (!_activeCampaign->IsEvent() || !_lteService) return nullptr;
    return _lteService->GetLTESettings(_lteService->GetActiveLTEID());
}

void OfferPrinter::FormatOfferDataForConsoleLog(const OfferData& offer) const {
    std::vector<std::string> names;
    for (const Asset<IAPData>& product : offer.AllIAPData) names.push_back(NameOr(product));
    if (names.empty()) names = {"None"};
    const size_t blocks = names.size() > MostNamesInOneBlock ? BlocksOfLongOffer : 1, each = names.size() / blocks;
    for (size_t i = 0; i < blocks; ++i) {
        const auto listed = std::span(names).subspan(i * each, i + 1 < blocks ? each : std::dynamic_extent);
        PrintoutBuilder block;
        block.row("Data Setup for", offer.name())
            .rule(OfferRule)
            .row("Is One Time Popup?", offer.IsOneTimePopup)
            .row("Offer Type", offer.OfferType)
            .row("Purchase Limit", offer.PurchaseLimit + 1LL)
            .line("IAP Data:\n- {}", Joined(listed, "\n- "));
        OfferSection(block, "Reset Offer Usability")
            .row("Reset After Use?", offer.ResetsAfterUse)
            .row("Hours Until Reset", offer.HoursUntilReset);
        OfferSection(block, "Trigger Data")
            .row("Stage Condition", offer.StageCondition)
            .row("Required Stage", offer.RequiredStage)
            .row("Requires Checkpoint?", offer.RequiresCheckPoint)
            .row("Required Checkpoint", offer.RequiredCheckpoint)
            .row("Requires Factory?", offer.RequiresFactory)
            .row("Required Factory", offer.RequiredFactoryID.empty() ? "None" : offer.RequiredFactoryID);
        OfferSection(block, "Cohort Data")
            .row("Applicable Cohort Profiles", TryFindOfferCohort(offer))
            .row("LTE Time Remaining to Trigger", TryFindLTEOfferTimeTrigger(offer));
        OfferSection(block, "Offer Expiration")
            .row("Is Permanent?", offer.IsPermanent)
            .row("Is Tied to LTE?", offer.IsTiedToLTE)
            .row("Is Timed?", offer.IsTimed)
            .line("Offer Expires: {} Hours after activation", offer.ExpireInHours);
        OfferSection(block, "Offer UI Data")
            .row("Offer Title", TextOr(offer.OfferTitle))
            .row("Offer Subtitle", TextOr(offer.OfferSubTitle))
            .row("Offer Ribbon Value", offer.OfferValue)
            .row("Popup Delay in Mins", offer.PopupDelayInMins)
            .print();
    }
}

std::string OfferPrinter::TryFindOfferCohort(const OfferData& offer) const {
    constexpr const char* NoCohort = "No Assigned Cohort";
    std::vector<std::string> names;
    const auto& settings = _configService->GetDynamicConfigOrEmpty<OfferSettings>();
    for (const auto* lists : {&settings.TargetedOffers, &settings.StartingOffers}) {
        for (const TargetedOffers& targeted : *lists) {
            if (!std::ranges::count(targeted.StageOffers, &offer, &Asset<OfferData>::get)) continue;
            if (targeted.profiles.empty()) return NoCohort;
            for (const auto& profile : targeted.profiles) names.push_back(profile ? profile->ToString() : "Empty");
        }
    }
    const auto addIfItIs = [&](const Asset<OfferData>& listed, const OfferCohorts& profiles) {
        if (listed.get() != &offer) return;
        for (const auto& profile : profiles) names.push_back(NameOr(profile, "Empty"));
    };
    const auto& global = _configService->GetGlobalConfig<GlobalOfferSettings>();
    if (const auto* variant = global.GetCohortedScheduleOffers(_cohortingService->CurrentCohortProfile)) {
        for (const auto& available : variant->AvailableScheduledOffers) addIfItIs(available.Offer, variant->profiles);
    }
    if (const LTESettings* event = EventBeingPlayed()) {
        for (const TimedOfferData& timed : event->TimedOffers) addIfItIs(timed.Offer, timed.Profiles);
    }
    return names.empty() ? NoCohort : "\n\t- " + Joined(names, "\n\t- ");
}

std::string OfferPrinter::TryFindLTEOfferTimeTrigger(const OfferData& offer) const {
    const LTESettings* event = EventBeingPlayed();
    if (!event) return "Player is not in an LTE";
    for (const TimedOfferData& timed : event->TimedOffers) {
        if (timed.Offer.get() == &offer) return format("Triggers with {} Hours remaining", timed.HoursRemaining);
    }
    return "This is not a Time Sensitive Offer";
}

void OfferPrinter::FormatAllIAPDataToLog(const IAPData& product) {
    const IAPProduct* inStore = product.IAPProduct.get();
    const std::vector<RewardHolder>& rewards = product.GetRewards(product.OfferPurchaseType);
    PrintoutBuilder block;
    block.row("IAP Product Setup for", product.name())
        .rule(OfferRule)
        .row("Purchase Limit", product.PurchaseLimit)
        .row("Offer Purchase Type", product.OfferPurchaseType)
        .row("IAP Product Name", NameOr(product.IAPProduct))
        .row("IAP Store Product Name", inStore ? inStore->generalProductId : "None")
        .row("Intended USD Price", inStore ? DebugText(inStore->metaData.price) : "None");
    OfferSection(block, "Xsolla Data")
        .row("Xsolla Price", product.XsollaPrice)
        .row("Xsolla Product ID", product.XsollaProduct ? product.XsollaProduct->ToString() : "None");
    OfferSection(block, "Rewards")
        .row("Reward Flow Type", product.RewardGrantingType)
        .row("Total Rewards", rewards.size());
    AddRewardLines(block, rewards);
    block.print();
}

void OfferPrinter::FormatChainOfferIAP(const IAPData& product) {
    PrintoutBuilder block;
    block.row("IAP Product Setup for", product.name())
        .rule(OfferRule)
        .row("Offer Claim Method", product.OfferPurchaseType)
        .row("Total Rewards", product.AllRewards.size());
    AddRewardLines(block, product.GetRewards(product.OfferPurchaseType));
    block.print();
}

void OfferPrinter::FormatGemBridgeOfferDataToConsole(const GemBridgeOffers& bridge) const {
    PrintoutBuilder block;
    block.line("Gem Bridge Offers Connected To {}", NameOr(bridge.LinkedGemIAP))
        .rule(OfferRule)
        .row("Linked Gem IAP", NameOr(bridge.LinkedGemIAP))
        .line("Offer Cooldown: Offer can be triggered again {} Hours after expiry", bridge.CooldownInHours)
        .row("Linked Offer Type", bridge.LinkedOfferType)
        .line("Offer and Cohort Pairings:");
    for (const TargetedOffers& targeted : bridge.GemBridgingOffers) {
        const size_t pairs = std::max(targeted.profiles.size(), targeted.StageOffers.size());
        if (pairs == 0) block.line("Empty Gem Bridging Offer");
        for (size_t i = 0; i < pairs; ++i) {
            const auto profile = i < targeted.profiles.size() ? targeted.profiles[i] : Asset<CohortProfile>();
            const auto offer = i < targeted.StageOffers.size() ? targeted.StageOffers[i] : Asset<OfferData>();
            block.line("Players assigned to {} will be offered {}", NameOr(profile, "Empty Cohort"),
                       NameOr(offer, "Empty Offer"));
            if (offer) FormatOfferDataForConsoleLog(*offer);
        }
    }
    block.print();
}

void OfferPrinter::PrintCalendarEntry(const OfferCalendarInfo& slot) {
    const auto duration = [&](float minutesOfUnit) {
        return ToPatternString(float(slot.DurationInMins) / minutesOfUnit, "0.##");
    };
    PrintoutBuilder()
        .row("Offer ID", slot.OfferID)
        .line("Offer Start Time: {} UTC", ToExactTimeString(slot.StartTime))
        .line("Offer End Time: {} UTC", ToExactTimeString(slot.EndTime))
        .row("Offer Duration in Mins", duration(1))
        .row("Offer Duration in Hours", duration(60))
        .row("Offer Duration in Days", duration(24 * 60))
        .row("Offer Duration in Weeks", duration(7 * 24 * 60))
        .print();
}
