#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ConfigService;
class LTEFlags;
class LTEService;
class PooledItems;
class UILocLabelTextMesh;

// The flag rewards of one of an event's levels, under its number (widget events/lte/Town).
struct LTERewardTownHolder : Component {
    Ref<AddressableImage> BgImage;  // the background of the header
    Ref<UILocLabelTextMesh> Text;
    Ref<PooledItems> Content;
};

// All flag rewards of the present event in one list, level by level, which opens at the next flag. Its tiles are made
// when it is first filled.
class LTEScrollingRewardsManager : public Component {
public:
    void UpdateAllRewards();

protected:
    Ref<PooledItems> townRewardHolders;

private:
    Inject<ConfigService> _configService;
    FromLevel<LTEService> _lteService;
    FromLevel<LTEFlags> _flags;
};
