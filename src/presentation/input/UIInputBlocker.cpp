#include "presentation/input/UIInputBlocker.h"

CONTENT(UIInputBlocker, _leavesPickups)

WorldSpaceTouchableTypes UIInputBlocker::Leaves() const {
    using enum WorldSpaceTouchableTypes;
    return _leavesPickups ? LevelCurrency | RegularBox | BonusBox | TimerBox | Chest | MagicChests : None;
}
