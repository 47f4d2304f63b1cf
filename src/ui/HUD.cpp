#include "ui/HUD.h"

#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/shared/NumberText.h"
#include "engine/canvas/label.h"
#include "engine/template.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkPanelIds.h"
#include "ui/panels/UIPanelService.h"

CONTENT(HUD, BASE(UIPanel), _gold)

void HUD::Awake() {
    on([this](const CurrencyUpdatedEvent&) { ShowGold(); });
}

void HUD::ShowGold() {
    if (!_playerDataService->GetSaveData()) return;
    _gold->setText(ToAbbreviatedString(_playerDataService->GetCurrency(CurrencyTypes::Gold)));
}

void HUD::Btn_ShowLTE() {
    if (InputService::CanTap()) PanelService().Show(TollmarkPanelIds::LTE);
}
