#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ConfigService;
class Image;
class UILocLabelTextMesh;

// The number of flags needed for a reward, on a label in the event's colours (widget events/lte/FlagAmount).
class FlagAmountUI : public Component {
public:
    void Show(int flags, std::string_view eventId, bool isEarned = false);

protected:
    Ref<Image> flagAmountBackground;
    Ref<AddressableImage> flagAmountImage;
    Ref<UILocLabelTextMesh> flagAmountText;

private:
    Inject<ConfigService> _configService;
};
