#pragma once
#include "core/application/FromLevel.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class ConfigService;
class Doorkeeper;
class IPlayerDataService;
class ITimeService;
class LTEEntrance;
class LTEPayment;
class LTEService;
class PlayerLevels;

// An event's way from "its time is up" to "seen and gone", wherever the player is meanwhile. LTEProgress says how far
// it is, and each state has its step:
//
//   ToSettle     Its crew has dug on alone until the end. The next level that begins is its quarry: nobody sees it,
//                that work is done, and the way leads home.
//   LyingAbout   What lies in its quarry is the player's, at home or when they ask for the results.
//   Won          The event's page shows the results, and pays the prize for the player's place.
//   Over         Nothing was won. LTEService forgets it as soon as the player is at home.
//
// Whoever is still in its quarry is asked home first.
class LTEEnding : public Living {
public:
    LTEEnding();
    LTEProgress StepOf(const ActiveLTEData& event) const;    // once its time is up
    bool HasWonSomething(const ActiveLTEData& event) const;  // by now, though its crew's last work may add to that

    void ChooseCampaign();                                    // of the next level, which may be its quarry
    bool LeaveEndedQuarry();                                  // once a level is built; false if it is to be played
    CurrencyAmounts EmptyQuarry(ActiveLTEData& event) const;  // and what that is worth at home
    bool MayShowResults();  // else the event's page comes by itself once they are known

private:
    bool HasWorkToSettle(const ActiveLTEData& event) const;
    CurrencyAmounts LeftInQuarry(const ActiveLTEData& event) const;
    void AskHome();
    Task<> SettleAndShowResults();

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<Doorkeeper> _doorkeeper;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
    Inject<ITimeService> _timeService;
    FromLevel<LTEEntrance> _entrance;
    FromLevel<LTEPayment> _payment;
    FromLevel<LTEService> _events;
};
