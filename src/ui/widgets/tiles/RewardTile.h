#pragma once
#include "engine/scene/scene.h"

class Image;
class Label;

// Says how a reward looks where there is little room. LookOf, in rewards/ui, returns the look of any reward.
struct RewardLook {
    std::string Icon;    // a sprite
    std::string Amount;  // "1.5K", "x3", "2h"; empty for a single thing
    friend bool operator==(const RewardLook&, const RewardLook&) = default;
};

// Shows the icon and the amount of a reward (widget RewardTile): tile.Show(LookOf(reward)).
class RewardTile : public Component {
public:
    void Show(const RewardLook& reward);

protected:
    Ref<Image> _icon;
    Ref<Label> _amount;
};
