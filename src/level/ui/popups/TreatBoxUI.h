#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class AddressableImage;
class UILocLabelTextMesh;
struct TreatBoxData;

// The card of a treat box: its name, its picture and what it does.
class TreatBoxUI : public Component {
public:
    // With `playEffect`, the shown value jumps and turns into the new value, in the colour of an upgrade.
    void SetTreatData(double value, const TreatBoxData& data, bool playEffect);

protected:
    Ref<UILocLabelTextMesh> displayNameText, valueText;
    Ref<AddressableImage> image;

private:
    Task<> UpgradeEffect(double value, const TreatBoxData* data);
    void SetValue(double value, const TreatBoxData& data, bool upgradeColor);
    Task<> _effect;
};
