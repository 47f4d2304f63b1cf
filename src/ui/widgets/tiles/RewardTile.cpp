#include "ui/widgets/tiles/RewardTile.h"

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"

CONTENT(RewardTile, "icon", _icon, "amount", _amount)

void RewardTile::Show(const RewardLook& reward) {
    _icon->setSprite(reward.Icon);
    _amount->setText(reward.Amount);
    _amount->object().setActive(!reward.Amount.empty());
}
