#include "core/config/ConfigService.h"
#include "core/text/LetterCase.h"
#include "core/text/StatText.h"
#include "debug/console/BaseDebugOptions.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/cards/TreatBoxSettings.h"

// Debug page that shows and grants treat boxes. They are listed by the stat that they improve.
class TreatBoxDebug : public BaseDebugOptions {
public:
    TreatBoxDebug();

private:
    std::vector<TreatBoxStatTypes> MatchingStats() const;
    std::string SelectedName() const;
    std::string SelectedValue() const;
    void Search(const std::string& part);
    void ShowPopup(bool isPreview) const;
    void Grant(bool adWatched) const;

    Inject<ConfigService> _configService;
    Inject<TreatBoxService> _treatBoxService;
    std::string _searched;
    ListCursor<TreatBoxStatTypes> _stats{[this] { return MatchingStats(); },
                                         [](TreatBoxStatTypes stat) { return std::string(enumName(stat)); }};
};
DEBUG_PAGE(TreatBoxDebug, Level)

TreatBoxDebug::TreatBoxDebug() {
    category("Treat Box Options");
    value("SelectedTreatBox", &TreatBoxDebug::SelectedName);
    button("NextTreatBox", [this] { _stats.Step(1); });
    button("PreviousTreatBox", [this] { _stats.Step(-1); });
    field("SearchItem", [this] { return _searched; }, &TreatBoxDebug::Search);
    value("SelectedValue", &TreatBoxDebug::SelectedValue);
    button("TriggerTreatBoxPopup", [this] { ShowPopup(false); });
    button("TriggerTreatBoxPreviewPopup", [this] { ShowPopup(true); });
    button("GrantFreeTreatBox", [this] { Grant(false); });
    button("GrantAdWatchedTreatBox", [this] { Grant(true); });
    button("RemoveAllActiveTreatEffects", [this] { _treatBoxService->RemoveAllTreats(); });
}

std::vector<TreatBoxStatTypes> TreatBoxDebug::MatchingStats() const {
    std::vector<TreatBoxStatTypes> stats;
    for (const auto& box : _configService->NeedDynamicConfig<TreatBoxSettings>().AllTreatBoxMappedData) {
        const TreatBoxStatTypes stat = box.TreatBoxData->TreatStatType;
        if (ContainsIgnoringCase(enumName(stat), _searched)) stats.push_back(stat);
    }
    return stats;
}

void TreatBoxDebug::Search(const std::string& part) {
    _searched = part;
    _stats.Select(0);
}

std::string TreatBoxDebug::SelectedName() const {
    if (!_stats.Selected()) return "Found no Items Matching";
    return format("{} / {}  {}", _stats.Index() + 1, _stats.All().size(), _stats.SelectedName());
}

std::string TreatBoxDebug::SelectedValue() const {
    const auto stat = _stats.Selected();
    const double multiplier = stat ? _treatBoxService->ModifyValue(*stat, 1) : 0;
    return multiplier != 0 ? GetTreatBoxStatValueText(*stat, multiplier) : "None";
}

void TreatBoxDebug::ShowPopup(bool isPreview) const {
    if (const auto stat = _stats.Selected())
        publish(UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = _treatBoxService->GetObstacleType(*stat),
                                               .Preview = isPreview});
}

void TreatBoxDebug::Grant(bool adWatched) const {
    if (const auto stat = _stats.Selected())
        publish(GrantTreatBoxEvent{.StatType = _treatBoxService->GetObstacleType(*stat), .AdWatched = adWatched});
}
