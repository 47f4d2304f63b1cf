#include "rewards/ui/CardUpgradeDetailsUI.h"

CONTENT(CardUpgradeDetailsUI)
