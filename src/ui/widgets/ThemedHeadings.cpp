#include "ui/widgets/ThemedHeadings.h"

#include "core/config/ConfigService.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"

CONTENT(BannerTagUI, banner, text, isLoadingScreenBanner)
CONTENT(TitleHeaderUI, border, background, text, RefreshOnEnable)

void BannerTagUI::Refresh(std::string_view dynamicID) {
    const auto* looks = _configService->GetDynamicConfig<UIPopupsSettings>(dynamicID);
    if (!banner || !text || !looks) return;
    banner->setColor(isLoadingScreenBanner ? looks->LoadingBanner_BackgroundColor
                                           : looks->ChestTag_BannerBackgroundColor);
    text->TextMesh().setColor(isLoadingScreenBanner ? looks->LoadingBanner_TextColor : looks->ChestTag_TextColor);
}

void BannerTagUI::SetBannerText(LocID id) { text->Set(id); }

void TitleHeaderUI::OnEnable() {
    if (RefreshOnEnable) Refresh();
}

void TitleHeaderUI::Refresh(std::string_view dynamicID) {
    const auto* looks = _configService->GetDynamicConfig<UIPopupsSettings>(dynamicID);
    if (!looks) return;
    if (border) border->setColor(looks->TitlePanelBorderColor);
    background->setColor(looks->TitlePanelBackgroundColor);
    text->TextMesh().setMaterial(looks->TitlePanelTextMaterial);
}
