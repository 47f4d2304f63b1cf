#pragma once
#include "core/save/data/Record.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/base/scope.h"

class GetSaveDataEvent;
class ICardInfo;
struct AllTreatBoxSaveData;
struct GrantTreatBoxEvent;
struct TreatBoxData;
struct TreatBoxSaveData;
struct TreatBoxSettings;

// Stores the treat boxes that the player has opened in this level. Each one improves a stat until the level ends. Send
// GrantTreatBoxEvent to add a box. Mini-games do not have this service.
class TreatBoxService : public LivingObject {
public:
    TreatBoxService();

    // Returns `value` with the effects of all boxes for this stat.
    double ModifyValue(TreatBoxStatTypes stat, double value) const;

    // These functions return the numbers for panels: the effect of one box, and what a card adds to its box.
    double GetVisualTreatBoxStatValue(TreatBoxStatTypes stat, bool withAdWatchBonus) const;
    double GetCardVisualValue(CardStatTypes stat, double value) const;

    // These functions throw if the settings do not list the box or the stat.
    const TreatBoxData& GetTreatBoxData(ObstacleRewardTypes type) const;
    TreatBoxStatTypes GetStatType(ObstacleRewardTypes type) const;
    ObstacleRewardTypes GetObstacleType(TreatBoxStatTypes stat) const;

    void RemoveAllTreats();  // for debugging

private:
    struct TreatBoxInstance {
        const TreatBoxData* Data;
        Saved<TreatBoxSaveData> Record;
    };
    void LoadBoxes(const GetSaveDataEvent& sections);
    void GrantTreatBox(const GrantTreatBoxEvent& grant);
    double Multiplier(const TreatBoxData& box) const;

    Inject<ICardInfo> _cardInfo;
    const TreatBoxSettings& _settings;
    Saved<AllTreatBoxSaveData> _saveData;
    std::vector<TreatBoxInstance> _boxes;
};
