#pragma once

// These messages are sent when the shop's free chests, free gems or gifted chest may have changed.
struct FreeChestsUpdatedEvent {};
struct FreeGemsUpdatedEvent {};
struct GiftedChestUpdatedEvent {};
