#pragma once
#include "core/types/StatTypes.h"
#include "engine/base/scope.h"

class ConfigService;
class ICardInfo;
struct CheckPointStatSettings;

// What the opened gates add to the stats of the level. Nothing of it is saved: a level that is loaded opens its gates
// again.
class CheckPointStatService : public Living {
public:
    CheckPointStatService();

    double ModifyValue(CheckPointStatTypes stat, double initialValue) const;  // by each bonus that was granted

    // One bonus as the player is told it, with what a card adds to it.
    double GetAdjustedVisualCheckPointValue(CheckPointStatTypes stat, double initialValue) const;
    double GetAllCheckPointValues(CheckPointStatTypes stat) const;  // their sum, for testers

private:
    void GrantBonuses();
    double Apply(CheckPointStatTypes stat, double value, float bonus) const;
    float LauncherSecondsOfCard() const;

    struct Bonus {
        CheckPointStatTypes stat;
        float value;
    };

    Inject<ConfigService> _configService;
    Inject<ICardInfo> _cardInfo;
    const CheckPointStatSettings* _settings;
    std::vector<Bonus> _granted;  // in the order in which they came
};
