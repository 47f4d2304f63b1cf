#pragma once

// A card counts up towards its next level, reaches it, and is upgraded.
struct CardUpgradeTicksEvent {};
struct CardUpgradedUIEvent {};
struct UICardPopupCardUpgradedEvent {};
