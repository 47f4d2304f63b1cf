#include "rewards/ui/cards/CardUpgradeDetailsUI.h"

CONTENT(CardUpgradeDetailsUI)
