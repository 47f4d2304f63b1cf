#pragma once
#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

// The limited-time event that runs or ran last, with a campaign of its own.
struct ActiveLTEData {
    ActiveLTEData();
    Record<struct CampaignData> LTECampaignData;
    std::string LTEID;
    DateTime StartDate;
    bool CanFinalizeLTE = false;  // it is over, and its results can be drawn up
    bool SeenStartedLTE = false;
    bool EndLTE = false;  // it has ended for the player
    Record<struct AnalyticsSaveDataStruct> AnalyticsSaveData;
    bool HasEnteredLTEBefore = false;
    DateTime LastEnteredDateTime;
    int LeaderboardProfileIndex = -1;  // until one is chosen
    DateTime LastSpecialNotificationDateTime;
    std::vector<std::string> TriggeredOfferIDs;
    int LastClaimedFlag = 0;
    DateTime EndDate;
    FIELDS("A", LTECampaignData, "B", LTEID, "C", StartDate, "D", CanFinalizeLTE, "E", SeenStartedLTE, "F", EndLTE, "G",
           AnalyticsSaveData, "H", HasEnteredLTEBefore, "I", LastEnteredDateTime, "J", LeaderboardProfileIndex, "K",
           LastSpecialNotificationDateTime, "L", TriggeredOfferIDs, "M", LastClaimedFlag, "N", EndDate)
};
extern template const Type& typeOf<ActiveLTEData>();

// The player's own window in which an event can be started.
struct RollingLTEStartData {
    DateTime HardStartDate;  // of the event
    DateTime RollingStartDate;
    DateTime RollingEndDate;
    std::string LTEID;
    FIELDS("A", HardStartDate, "B", RollingStartDate, "C", RollingEndDate, "D", LTEID)
};

struct LTEReminderSaveData {
    DateTime LTEReminderActiveFrom;
    bool LTEReminderDisabled = false;  // by the player
    DateTime LastSpecialPopupDateTime;
    FIELDS("A", LTEReminderActiveFrom, "B", LTEReminderDisabled, "C", LastSpecialPopupDateTime)
};
