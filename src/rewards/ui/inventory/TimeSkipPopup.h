#pragma once
#include "core/application/FromLevel.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/ui/inventory/SkippablePopup.h"

class AddressableImage;
class AddressableRawImage;
class ConfigService;
class IActiveCatalogProvider;
class Image;
class Label;

// Presents a time skip that has happened already: its time is counted down and its gold up, which then flies to the
// bar.
class TimeSkipPopup : public SkippablePopup {
public:
    void OnShowPopup(const UIShowTimeSkipPopupEvent& message);

protected:
    Ref<AddressableImage> iconImage;
    Ref<Label> timerText, goldText;
    Ref<AddressableRawImage> background;
    Ref<Image> backgroundGradientImage;
    float leadInSeconds = 0.25f, countSeconds = 2, tickSeconds = 0.1f, animationEndBufferPeriod = 3;

private:
    Task<> Present(RunNumber run, UIShowTimeSkipPopupEvent skip);
    Task<> Count(UIShowTimeSkipPopupEvent skip, CancelToken stage);
    void ShowShare(const UIShowTimeSkipPopupEvent& skip, double share);

    Inject<ConfigService> _configService;
    FromLevel<IActiveCatalogProvider> _catalogProvider;
};
