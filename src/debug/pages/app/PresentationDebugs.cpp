#include "core/application/DeepLink.h"
#include "core/config/ConfigService.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/ConsoleView.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/platform/frame_pace.h"
#include "localisation/LocManager.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/widgets/AdjustPreferedWidthForIPad.h"

class DeepLinkDebugs : public BaseDebugOptions {
public:
    DeepLinkDebugs() {
        category("Deep Link Options");
        value("FormatLink", [] { return "key.value/key.value"; });
        field("PureDeeplink", _pureDeeplink);
        button("SendPureDeepLinkEvent", [this] { publish(DeepLinkCheckEvent{_pureDeeplink}); });
        field("DataOnlyDeeplink", _dataOnlyDeeplink);
        button("SendDataDeepLinkEvent",
               [this] { publish(DeepLinkCheckEvent{std::string(DeepLinkScheme) + _dataOnlyDeeplink}); });
        field("DeepLinkAssetIndex", _deepLinkAssetIndex);
        button("OpenDeepLinkAsset", [this] {
            if (DeepLinkBase* link = _settings.GetDeepLinkAsset(_deepLinkAssetIndex)) link->OpenLink(*_scope);
        });
    }

private:
    std::string _pureDeeplink, _dataOnlyDeeplink;
    int _deepLinkAssetIndex = 0;
    Inject<Scope> _scope;
    const DeepLinkSettings& _settings = Inject<ConfigService>()->GetGlobalConfig<DeepLinkSettings>();
};
DEBUG_PAGE(DeepLinkDebugs, Level)

class LocalisationDebugs : public BaseDebugOptions {
public:
    LocalisationDebugs() {
        category("Localisation Options");
        field("CurrentLanguage", &LocManager::CurrentLanguage, &LocManager::SetLanguage);
        button("ShowStringIDs", [] {});
    }
};
DEBUG_PAGE(LocalisationDebugs, Level)

// Debug page that changes the frame rate, hides the UI, and tests the tablet layout and haptics.
class PerformanceDebugs : public BaseDebugOptions {
public:
    PerformanceDebugs() {
        category("Performance Options");
        button("SetTo30FPS", [] { targetFrameRate = 30; });
        button("SetTo60FPS", [] { targetFrameRate = 60; });
        button("ToggleUI", [this] { HideUI(!_uiHidden); });
        button("SetUIToIPadMode", [] {
            for (auto* element : findAll<AdjustPreferedWidthForIPad>()) element->ApplyChanges();
        });
        button("PlayDefaultHaptic", [] { HapticsService::PlayHaptic(); });
        field("DefaultHapticsPreset", *HapticsService::DefaultHapticProfile);
    }
    ~PerformanceDebugs() override {
        if (_uiHidden) Screen::current().showOnly(nullptr);
    }

private:
    void HideUI(bool hides) {
        _uiHidden = hides;
        Screen::current().showOnly(hides ? ConsoleView::Find()->object().get<Canvas>() : nullptr);
    }

    bool _uiHidden = false;
};
DEBUG_PAGE(PerformanceDebugs, Level)
