#pragma once
#include "engine/scene/scene.h"

class Image;
class Label;

// The compact form of a reward: an icon and an amount. LookOf, in rewards/ui, returns it for any reward.
struct RewardLook {
    std::string Icon;    // sprite address
    std::string Amount;  // "1.5K", "x3", "2h"; empty for rewards without an amount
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
