#pragma once

struct UIShowErrorPopupEvent {};  // something went wrong that the player can only end the game after
struct SlowInternetEvent {};      // the start takes much longer than it should

struct UIShowForceUpdatePopupEvent {};     // this build is too old to go on
struct UIShowForceReopenAppPopupEvent {};  // the remote configuration is, which only a start loads
