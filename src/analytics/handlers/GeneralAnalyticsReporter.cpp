#include "analytics/handlers/GeneralAnalyticsReporter.h"

#include <utility>

#include "analytics/api/AccountLinkEvent.h"
#include "analytics/api/AdAnalyticEvent.h"
#include "analytics/api/ConsumableAnalyticEvent.h"
#include "analytics/api/FTUEAnalyticEvent.h"
#include "analytics/api/MiniGameAnalyticsEvent.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/SettingsAnalyticEvents.h"
#include "analytics/parameters/AnalyticText.h"
#include "backend/client/ServerService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "shop/api/OfferMessages.h"

GeneralAnalyticsReporter::GeneralAnalyticsReporter() {
    Report(&GeneralAnalyticsReporter::Event_SDKInitialisationAnalyticEvent);
    Report(&GeneralAnalyticsReporter::Event_FTUEAnalyticEvent);
    Report(&GeneralAnalyticsReporter::Event_MiniGameAnalyticEvent);
    Report(&GeneralAnalyticsReporter::Event_SettingsModificationAnalyticEvent);
    Report(&GeneralAnalyticsReporter::Event_AccountLinkEvent);
    Report(&GeneralAnalyticsReporter::Event_StagedOfferUpdatedEvent);
    Report(&GeneralAnalyticsReporter::Event_ConsumableEvent);
    // These two handlers also run without the player's consent.
    on(&GeneralAnalyticsReporter::Event_DataComplianceModifiedAnalyticEvent);
    on([this](const AdAnalyticEvent& ad) { Guarded("AdAnalyticEvent", [&] { Event_AdAnalyticEvent(ad); }); });
}

void GeneralAnalyticsReporter::Event_SDKInitialisationAnalyticEvent(const SDKInitialisationAnalyticEvent& start) {
    const bool isComplete = start.Status == SDKInitialisationAnalyticEvent::StatusTypes::Completed;
    Json parameters =
        JsonObject("clockOn", ToUnixTimeStampString(_timeService->Now()), "seq", start.SequenceNum, "category",
                   start.Category, "version", start.SDKVersion, "responsive", int(isComplete), "source", "local");
    Send(isComplete ? "initialiseComplete" : "initialiseBegin",
         {{"initialisationName", start.SDKName}, {"initialisationParameters", std::move(parameters)}, deviceSpec});
}

// Events are only sent with consent. So an opt-in is reported after it is applied, but an opt-out or a deletion request
// before it is applied.
void GeneralAnalyticsReporter::Event_DataComplianceModifiedAnalyticEvent(
    const DataComplianceModifiedAnalyticEvent& decision) {
    const auto report = [this](const char* state) {
        Send("complianceEvent", {{"complianceState", state}, internalExclusionFlag});
    };
    switch (decision.DataComplianceState) {
        case DataComplianceStateType::OptedIn:
            _sink->ResolveAnalyticConsentState(ConsentState::ConsentGiven);
            return report("TOGGLE: OPT-IN");
        case DataComplianceStateType::OptedOut:
            report("TOGGLE: OPT-OUT");
            return _sink->ResolveAnalyticConsentState(ConsentState::ConsentDeclined);
        case DataComplianceStateType::DataDeleteRequested:
            report("DELETE REQUESTED");
            Send("ddnaForgetMe", {internalExclusionFlag});
            return _sink->ResolveAnalyticConsentState(ConsentState::DataDeletionRequested);
    }
}

void GeneralAnalyticsReporter::Event_AdAnalyticEvent(const AdAnalyticEvent& ad) {
    if (!_playfabService->IsInitialized) return;
    const DateTime now = ServerService::Server().ServerTimeUTCNow(), today = now - now.TimeOfDay();
    if (std::exchange(_lastAdEventDay, today) != today) _adBarterCountDict.clear();
    int64_t& started = _adBarterCountDict[ad.AdParameters.adSourceName];
    started += ad.AdServeStatus == AdServeStatusTypes::Started;
    if (!_sink->IsAbleToSendAnalytics()) return;

    AdParameters parameters = ad.AdParameters;
    parameters.adBarterSequence = started;
    Send("adEvent", {{"adServeStatus", enumName(ad.AdServeStatus)},
                     {"adParameters", toJson(parameters)},
                     playerWallet,
                     Cohorts,
                     playerProgressionSummary,
                     Parallel,
                     consumableWallet});
}

void GeneralAnalyticsReporter::Event_FTUEAnalyticEvent(const FTUEAnalyticEvent& step) {
    if (!_incomeGenerators) return;
    const Json stage = _parser->Stage.GetStageParameters();
    FTUEParameters parameters = step.FTUEParameters;
    if (const Json* feature = stage.find("featureId")) parameters.featureID = feature->asText();
    if (const Json* map = stage.find("mapID")) parameters.mapID = map->asText();
    Send("ftueEvent", {{"ftueParameters", toJson(parameters)},
                       saveGameID,
                       playfabID,
                       stageNumber,
                       stageStatus,
                       {"stageParameters", stage},
                       stageSummary,
                       modifierParameters,
                       internalExclusionFlag,
                       playerWallet,
                       Cohorts,
                       playerProgressionSummary,
                       Parallel,
                       consumableWallet});
}

void GeneralAnalyticsReporter::Event_MiniGameAnalyticEvent(const MiniGameAnalyticsEvent& game) {
    Send("minigameEvent", {Cohorts,
                           internalExclusionFlag,
                           playfabID,
                           saveGameID,
                           stageNumber,
                           {"minigameParameters", game.Parameters},
                           {"minigameStatus", OfCampaign(game.MinigameStatus)},
                           {"minigameSummary", game.Summary},
                           playerProgressionSummary});
}

void GeneralAnalyticsReporter::Event_SettingsModificationAnalyticEvent(
    const SettingsModificationAnalyticEvent& change) {
    const SettingsUpdatedEvent& settings = change.SettingsParameters;
    Json parameters;
    parameters.set("music", settings.MusicVol.value_or(1));
    parameters.set("haptic", settings.Haptic.value_or(true));
    parameters.set("notifications", settings.Notifications.value_or(true));
    parameters.set("sound", settings.SFXVol.value_or(1));
    parameters.set("dataOptIn", settings.DataOptIn.value_or(false));
    parameters.set("language", settings.Language.empty() ? "English" : settings.Language);
    Send("settingsEvent",
         {{"settingsParameters", std::move(parameters)}, Identity, Cohorts, playerProgressionSummary, Parallel});
}

void GeneralAnalyticsReporter::Event_AccountLinkEvent(const AccountLinkEvent& link) {
    Send("accountLinkEvent", {playerWallet,
                              playerProgressionSummary,
                              Cohorts,
                              deviceSpec,
                              {"accountLinkStatus", link.AccountLinkStatus},
                              {"accountLinkParameters", toJson(link.AccountLinkParameters)}});
}

void GeneralAnalyticsReporter::Event_StagedOfferUpdatedEvent(const StagedOfferUpdatedEvent& offer) {
    if (!offer.IsActive || !offer.StageChanged) return;
    Json product =
        JsonObject("offerId", std::to_string(int(offer.OfferId)), "offerName", _elements->GetElementName(offer.OfferId),
                   "offerStageIndex", std::to_string(offer.StageIndex));
    Send("offerEvent", {{"productParameters", std::move(product)},
                        playerWallet,
                        Identity,
                        Cohorts,
                        playerProgressionSummary,
                        Parallel,
                        consumableWallet});
}

void GeneralAnalyticsReporter::Event_ConsumableEvent(const ConsumableAnalyticEvent& use) {
    Send("consumableEvent",
         {stageParameters, {"consumableParameters", toJson(use.ConsumableParameters)}, consumableWallet});
}
