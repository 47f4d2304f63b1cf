#pragma once
#include <utility>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"

// How far the player's event has come. LTEEnding describes the way from Running to Over.
ENUM(LTEProgress, Running, ToSettle, ToCollect, Won, Over)

// The form that LTEProgress has in saves. CanFinalizeLTE: the event has ended, and may still bring the player
// something. EndLTE: it has ended, and brings nothing more.
class SavedLTEProgress {
public:
    bool Note(LTEProgress progress) {  // returns whether this changes what the save tells
        const std::pair before(CanFinalizeLTE, EndLTE);
        EndLTE = progress == LTEProgress::Over;
        CanFinalizeLTE = progress != LTEProgress::Running && !EndLTE;
        return before != std::pair(CanFinalizeLTE, EndLTE);
    }
    FIELDS("D", CanFinalizeLTE, "F", EndLTE)

private:
    bool CanFinalizeLTE = false, EndLTE = false;
};

// The limited-time event that the player has started, with a campaign of its own.
struct ActiveLTEData : SavedLTEProgress {
    ActiveLTEData();
    double Earned(CurrencyTypes currency) const;  // the balance of this currency in the event
    // Returns false when the event was begun while the clock was far ahead. If the clock was ahead by some hours only,
    // as when two systems share a computer, the player stays in the event.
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

// The calendar's date of an event that the player has entered early, or has collected. This date is not offered again.
struct RollingLTEStartData {
    DateTime HardStartDate;     // when the event starts by the calendar
    DateTime RollingStartDate;  // when the player's own time in the event begins
    DateTime RollingEndDate;
    std::string LTEID;
    bool IsCollected = false;
    FIELDS("A", HardStartDate, "B", RollingStartDate, "C", RollingEndDate, "D", LTEID, "E", IsCollected)
};

struct LTEReminderSaveData {
    DateTime LTEReminderActiveFrom;
    bool LTEReminderDisabled = false;  // set when there is no event to remind of
    DateTime LastSpecialPopupDateTime;
    FIELDS("A", LTEReminderActiveFrom, "B", LTEReminderDisabled, "C", LastSpecialPopupDateTime)
};
