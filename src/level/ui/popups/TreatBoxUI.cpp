#include "level/ui/popups/TreatBoxUI.h"

#include "core/text/StatText.h"
#include "engine/animation/motions.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(TreatBoxUI, displayNameText, valueText, image)

void TreatBoxUI::SetTreatData(double value, const TreatBoxData& data, bool playEffect) {
    displayNameText->Set(data.DisplayName);
    image->SetSprite(data.IconAddress);
    _effect = playEffect ? UpgradeEffect(value, &data) : Task<>();
    if (!playEffect) SetValue(value, data, false);
}

Task<> TreatBoxUI::UpgradeEffect(double value, const TreatBoxData* data) {
    co_await seconds(0.3);
    punchScale(*this, valueText->object());
    co_await seconds(0.1);
    SetValue(value, *data, true);
}

void TreatBoxUI::SetValue(double value, const TreatBoxData& data, bool upgradeColor) {
    std::string text = GetTreatBoxStatValueText(data.TreatStatType, value);
    if (upgradeColor) text = "<color=#CCFF00>" + text + " </color>";
    if (data.TreatStatType == TreatBoxStatTypes::TreatBoxWorkerCostReduction) {
        valueText->Set({LocID("Treat_CheaperValue"), {text}});
    } else {
        valueText->SetTextDirectly(text);
    }
}
