#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class AddressableImage;
class UILocLabelTextMesh;
struct TreatBoxData;

// Shows a treat box's name, icon and bonus.
class TreatBoxUI : public Component {
public:
    // With `playEffect`, the value text bounces, then shows the new value in the upgrade colour.
    void SetTreatData(double value, const TreatBoxData& data, bool playEffect);

protected:
    Ref<UILocLabelTextMesh> displayNameText, valueText;
    Ref<AddressableImage> image;

private:
    Task<> UpgradeEffect(double value, const TreatBoxData* data);
    void SetValue(double value, const TreatBoxData& data, bool upgradeColor);
    Task<> _effect;
};
