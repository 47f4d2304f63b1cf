#pragma once
#include "core/types/StatTypes.h"
#include "engine/base/scope.h"

class ConfigService;
class ICardInfo;
struct CheckPointStatSettings;

// Keeps the bonuses that opened gates add to the stats of the level. They are not saved: a level that is loaded opens
// its gates again.
class CheckPointStatService : public LivingObject {
public:
    CheckPointStatService();

    // Returns the value with all bonuses of this stat.
    double ModifyValue(CheckPointStatTypes stat, double initialValue) const;

    // Returns a bonus as the player sees it, including the part that a card adds.
    double GetAdjustedVisualCheckPointValue(CheckPointStatTypes stat, double initialValue) const;
    double GetAllCheckPointValues(CheckPointStatTypes stat) const;  // Returns the sum of these bonuses, for testers.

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
    std::vector<Bonus> _granted;  // the bonuses so far, in the order in which they came
};
