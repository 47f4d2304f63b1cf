#pragma once
#include "core/text/LocID.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ConfigService;
class Image;
class UILocLabelTextMesh;

// These headings use the colours of a campaign or event; see UIPopupsSettings. An empty `dynamicID` selects the current
// campaign or event.

// A small banner with a name on it (widget BannerTag).
class BannerTagUI : public Component {
public:
    void Refresh(std::string_view dynamicID = "");
    void SetBannerText(LocID id);

protected:
    Ref<Image> banner;
    Ref<UILocLabelTextMesh> text;
    bool isLoadingScreenBanner = false;

private:
    Inject<ConfigService> _configService;
};

// The title of a popup (widget ThemedTitle).
class TitleHeaderUI : public Component {
public:
    void Refresh(std::string_view dynamicID = "");

protected:
    void OnEnable() override;

    Ref<Image> border, background;  // `border` is optional
    Ref<UILocLabelTextMesh> text;
    bool RefreshOnEnable = false;

private:
    Inject<ConfigService> _configService;
};
