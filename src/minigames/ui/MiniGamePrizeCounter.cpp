#include "minigames/ui/MiniGamePrizeCounter.h"

#include <algorithm>

#include "core/text/NumberText.h"
#include "engine/animation/motions.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "hud/FlyOutController.h"

CONTENT(MiniGamePrizeCounter, _icon, _text)

static constexpr int mostPrizeIcons = 10;

const std::string& MiniGamePrizeCounter::Sprite() const { return _icon->sprite(); }
void MiniGamePrizeCounter::SetSprite(const std::string& sprite) { _icon->setSprite(sprite); }

void MiniGamePrizeCounter::Reset() {
    _amount = 0;
    _text->setText("0");
}

void MiniGamePrizeCounter::Collect(int amount, Vec2 screenPosition, FlyOutController& flyOuts) {
    if (amount <= 0) return;
    const int icons = std::min(amount, mostPrizeIcons);
    run(flyOuts.StartFlyoutAsync({.Sprite = Sprite(),
                                  .IconCount = icons,
                                  .Start = {screenPosition.x, screenPosition.y, 0},
                                  .End = _icon->object().position(),
                                  .OnIconArrived = callback([=, this] { Add(amount / icons); }),
                                  .OnAllArrived = callback([=, this] { Add(amount % icons); })}));
}

void MiniGamePrizeCounter::Add(int amount) {
    _amount += amount;
    _text->setText(ToAbbreviatedString(_amount));
    punchScale(*this, _icon->object());
}
