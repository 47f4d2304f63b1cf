#pragma once

struct SystemsUpdatedEvent {};  // the player has reached another part of the game
