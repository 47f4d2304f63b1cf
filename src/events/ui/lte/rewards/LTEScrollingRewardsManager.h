#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ConfigService;
class LTEFlagTotals;
class LTEService;
class PooledItems;
class UILocLabelTextMesh;

// The flag rewards of one level of an event, below a header with the level's number (widget events/lte/Town).
struct LTERewardTownHolder : Component {
    Ref<AddressableImage> BgImage;  // the background of the header
    Ref<UILocLabelTextMesh> Text;
    Ref<PooledItems> Content;
};

// Lists the current event's flag rewards by level, and scrolls to the next one that the player can earn.
class LTEScrollingRewardsManager : public Component {
public:
    void UpdateAllRewards();

protected:
    Ref<PooledItems> townRewardHolders;

private:
    Inject<ConfigService> _configService;
    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<LTEFlagTotals> _flagTotals;
};
