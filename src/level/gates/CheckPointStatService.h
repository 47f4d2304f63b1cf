#pragma once
#include "core/types/StatTypes.h"
#include "engine/base/scope.h"

class ConfigService;
class ICardInfo;
struct CheckPointStatSettings;

// Stores the stat bonuses granted by opened gates. The bonuses are not saved, because loading a level reopens its
// gates.
class CheckPointStatService : public LivingObject {
public:
    CheckPointStatService();

    // Returns the value after applying all bonuses for this stat.
    double ModifyValue(CheckPointStatTypes stat, double initialValue) const;

    // Returns a bonus as shown to the player. A launcher bonus includes the seconds that a card adds to it.
    double GetAdjustedVisualCheckPointValue(CheckPointStatTypes stat, double initialValue) const;
    // Returns the sum of all bonuses for this stat, as shown to the player. Used for debugging. Always 0 for
    // CheckPointWumbleCriticalChanceMultiplier.
    double GetAllCheckPointValues(CheckPointStatTypes stat) const;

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
    std::vector<Bonus> _granted;  // the bonuses granted so far, oldest first
};
