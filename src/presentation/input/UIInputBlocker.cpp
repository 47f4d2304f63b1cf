#include "presentation/input/UIInputBlocker.h"

CONTENT(UIInputBlocker, _leavesNearer, _leavesPickups)

WorldSpaceTouchableTypes UIInputBlocker::Leaves() const {
    return _leavesPickups ? PickupTypes : WorldSpaceTouchableTypes::None;
}
