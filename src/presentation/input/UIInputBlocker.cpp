#include "presentation/input/UIInputBlocker.h"

CONTENT(UIInputBlocker, _leavesCrew, _leavesPickups)

WorldSpaceTouchableTypes UIInputBlocker::Leaves() const {
    return _leavesPickups ? PickupTypes : WorldSpaceTouchableTypes::None;
}
