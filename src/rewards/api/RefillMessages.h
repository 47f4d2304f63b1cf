#pragma once

// The number of gifts that wait to be claimed, or the time until the next one, may have changed.
struct FreeChestsUpdatedEvent {};
struct FreeGemsUpdatedEvent {};
struct GiftedChestUpdatedEvent {};
