#include "ui/lists/PinnedHeaders.h"

#include <algorithm>
#include <limits>

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/canvas/scroll_view.h"
#include "ui/settings/UIScreensSettings.h"

CONTENT(PinnedHeaders, allHeaders, gap)

void PinnedHeaders::Awake() {
    _scrollView = object().get<ScrollView>();
    on(_scrollView->onScrolled, &PinnedHeaders::UI_UpdateHeaders);
}

void PinnedHeaders::SetHeaders() {
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<UIScreensSettings>();
    for (const HeaderGroup& header : allHeaders) {
        header.BgImage->SetSprite(looks.Shop_SubheadersBackgroundImageId);
        header.Text->setMaterial(looks.SubtitlePanelTextMaterial);
    }
}

// Works in the viewport's local space, so the screen size does not matter.
void PinnedHeaders::UI_UpdateHeaders() {
    const float windowTop = _scrollView->viewport().rect().top();
    const float contentY = _scrollView->content().object().localPosition().y;
    float nextTop = std::numeric_limits<float>::lowest();
    for (size_t i = allHeaders.size(); i-- > 0;) {
        const Rectangle &place = *allHeaders[i].ParentGroup, &header = *allHeaders[i].InfoGroup;
        header.object().setActive(place.object().active());
        if (!place.object().active()) continue;
        const float ownTop = contentY + place.object().localPosition().y + place.rect().top();
        const float pinnedTop = std::max(windowTop, nextTop + gap + header.size().y);
        const Vec3 position{0, std::min(ownTop, pinnedTop) - header.rect().top(), 0};
        if (header.object().localPosition().y != position.y) header.object().setLocalPosition(position);
        nextTop = ownTop;
    }
}
