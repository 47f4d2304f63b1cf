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

// The treat boxes that the player has opened in this level, each of which improves one stat until the level ends.
// GrantTreatBoxEvent adds a box. Mini-games have no such service.
class TreatBoxService : public LivingObject {
public:
    TreatBoxService();

    double ModifyValue(TreatBoxStatTypes stat, double value) const;  // `value`, improved by every box of that stat

    // These functions tell panels what one box does, and what a card adds to the box that it improves.
    double GetVisualTreatBoxStatValue(TreatBoxStatTypes stat, bool withAdWatchBonus) const;
    double GetCardVisualValue(CardStatTypes stat, double value) const;

    // These functions throw if the settings do not list the box or the stat.
    const TreatBoxData& GetTreatBoxData(ObstacleRewardTypes type) const;
    TreatBoxStatTypes GetStatType(ObstacleRewardTypes type) const;
    ObstacleRewardTypes GetObstacleType(TreatBoxStatTypes stat) const;

    void RemoveAllTreats();  // for testers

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
