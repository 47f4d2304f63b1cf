#pragma once
#include "engine/scene/scene.h"

class Image;
class Label;

// Stands for a reward where there is little room. LookOf, in rewards/ui, returns the look of any reward.
struct RewardLook {
    std::string Icon;    // a sprite
    std::string Amount;  // "1.5K", "x3", "2h"; empty for a single thing
    friend bool operator==(const RewardLook&, const RewardLook&) = default;
};

// Something that the player gets, and how much of it (widget RewardTile): tile.Show(LookOf(reward)).
class RewardTile : public Component {
public:
    void Show(const RewardLook& reward);

protected:
    Ref<Image> _icon;
    Ref<Label> _amount;
};
