#pragma once
#include <utility>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"

// The progress of the player's event. LTEEnding describes the steps from Running to Over.
ENUM(LTEProgress, Running, ToSettle, ToCollect, Won, Over)

// LTEProgress as stored in saves. CanFinalizeLTE: the event has ended, but the player may still get something from it.
// EndLTE: it has ended, and there is nothing more to get.
class SavedLTEProgress {
public:
    bool Note(LTEProgress progress) {  // returns whether the saved flags have changed
        const std::pair before(CanFinalizeLTE, EndLTE);
        EndLTE = progress == LTEProgress::Over;
        CanFinalizeLTE = progress != LTEProgress::Running && !EndLTE;
        return before != std::pair(CanFinalizeLTE, EndLTE);
    }
    FIELDS("D", CanFinalizeLTE, "F", EndLTE)

private:
    bool CanFinalizeLTE = false, EndLTE = false;
};

// The time-limited event that the player has started, with its own campaign.
struct ActiveLTEData : SavedLTEProgress {
    ActiveLTEData();
    double Earned(CurrencyTypes currency) const;  // the balance of this currency in the event
    // Returns whether the event has started, with a tolerance of one day. So the player stays in the event if the clock
    // was only a few hours ahead, for example on a dual-boot computer.
    bool HasBegun(DateTime now) const { return StartDate - now < TimeSpan::FromDays(1); }

    Record<struct CampaignData> LTECampaignData;
    std::string LTEID;
    DateTime StartDate;
    bool SeenStartedLTE = false;
    Record<struct AnalyticsSaveDataStruct> AnalyticsSaveData;
    bool HasEnteredLTEBefore = false;
    DateTime LastEnteredDateTime;
    int LeaderboardProfileIndex = -1;  // -1 until a profile is chosen
    DateTime LastSpecialNotificationDateTime;
    std::vector<std::string> TriggeredOfferIDs;
    int LastClaimedFlag = 0;
    DateTime EndDate;
    FIELDS(BASE(SavedLTEProgress), "A", LTECampaignData, "B", LTEID, "C", StartDate, "E", SeenStartedLTE, "G",
           AnalyticsSaveData, "H", HasEnteredLTEBefore, "I", LastEnteredDateTime, "J", LeaderboardProfileIndex, "K",
           LastSpecialNotificationDateTime, "L", TriggeredOfferIDs, "M", LastClaimedFlag, "N", EndDate)
};
extern template const Type& typeOf<ActiveLTEData>();

// An event that the player entered early, or whose prize has been paid. It is saved so that the calendar does not offer
// it again.
struct RollingLTEStartData {
    DateTime HardStartDate;     // when the event starts according to the calendar
    DateTime RollingStartDate;  // when the event started for this player
    DateTime RollingEndDate;
    std::string LTEID;
    bool IsCollected = false;
    FIELDS("A", HardStartDate, "B", RollingStartDate, "C", RollingEndDate, "D", LTEID, "E", IsCollected)
};

struct LTEReminderSaveData {
    DateTime LTEReminderActiveFrom;
    bool LTEReminderDisabled = false;  // set while there is no event to remind the player of
    DateTime LastSpecialPopupDateTime;
    FIELDS("A", LTEReminderActiveFrom, "B", LTEReminderDisabled, "C", LastSpecialPopupDateTime)
};
