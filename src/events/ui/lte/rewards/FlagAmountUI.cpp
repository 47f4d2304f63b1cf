#include "events/ui/lte/rewards/FlagAmountUI.h"

#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(FlagAmountUI, flagAmountBackground, flagAmountImage, flagAmountText)

void FlagAmountUI::Show(int flags, std::string_view eventId, bool isEarned) {
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UIScreensSettings>(eventId);
    const auto& currencies = _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(eventId);
    flagAmountBackground->setColor(isEarned ? looks.ClaimableRewardFlagBackgroundColor
                                            : looks.RewardFlagBackgroundColor);
    flagAmountImage->SetSprite(currencies.GetCurrency(CurrencyTypes::Flag).CurrencySpriteId);
    flagAmountText->SetTextDirectly(std::to_string(flags));
}
