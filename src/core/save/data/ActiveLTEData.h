#pragma once
#include <utility>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"

// Where the player's event stands; LTEEnding tells the way from Running to Over.
ENUM(LTEProgress, Running, ToSettle, LyingAbout, Won, Over)

// What files tell of that: whether it has ended, and then whether it has brought anything.
class SavedLTEProgress {
public:
    bool Note(LTEProgress progress) {  // whether that is news
        const std::pair before(CanFinalizeLTE, EndLTE);
        EndLTE = progress == LTEProgress::Over;
        CanFinalizeLTE = progress != LTEProgress::Running && !EndLTE;
        return before != std::pair(CanFinalizeLTE, EndLTE);
    }
    FIELDS("D", CanFinalizeLTE, "F", EndLTE)

private:
    bool CanFinalizeLTE = false, EndLTE = false;
};

// The limited-time event that runs or ran last, with a campaign of its own.
struct ActiveLTEData : SavedLTEProgress {
    ActiveLTEData();
    double Earned(CurrencyTypes currency) const;  // in its campaign
    // False when the event was begun while the clock was far ahead. A clock that was ahead by some hours only, as where
    // two systems share a computer, leaves the player in the event.
    bool HasBegun(DateTime now) const { return StartDate - now < TimeSpan::FromDays(1); }

    Record<struct CampaignData> LTECampaignData;
    std::string LTEID;
    DateTime StartDate;
    bool SeenStartedLTE = false;
    Record<struct AnalyticsSaveDataStruct> AnalyticsSaveData;
    bool HasEnteredLTEBefore = false;
    DateTime LastEnteredDateTime;
    int LeaderboardProfileIndex = -1;  // until one is chosen
    DateTime LastSpecialNotificationDateTime;
    std::vector<std::string> TriggeredOfferIDs;
    int LastClaimedFlag = 0;
    DateTime EndDate;
    FIELDS(BASE(SavedLTEProgress), "A", LTECampaignData, "B", LTEID, "C", StartDate, "E", SeenStartedLTE, "G",
           AnalyticsSaveData, "H", HasEnteredLTEBefore, "I", LastEnteredDateTime, "J", LeaderboardProfileIndex, "K",
           LastSpecialNotificationDateTime, "L", TriggeredOfferIDs, "M", LastClaimedFlag, "N", EndDate)
};
extern template const Type& typeOf<ActiveLTEData>();

// An event that the calendar does not offer again: one that the player has entered early, or has collected.
struct RollingLTEStartData {
    DateTime HardStartDate;     // by the calendar
    DateTime RollingStartDate;  // of the player's own time in it
    DateTime RollingEndDate;
    std::string LTEID;
    bool IsCollected = false;
    FIELDS("A", HardStartDate, "B", RollingStartDate, "C", RollingEndDate, "D", LTEID, "E", IsCollected)
};

struct LTEReminderSaveData {
    DateTime LTEReminderActiveFrom;
    bool LTEReminderDisabled = false;  // by the player
    DateTime LastSpecialPopupDateTime;
    FIELDS("A", LTEReminderActiveFrom, "B", LTEReminderDisabled, "C", LastSpecialPopupDateTime)
};
