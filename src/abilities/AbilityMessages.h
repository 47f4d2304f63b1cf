#pragma once

struct GoodNightAbilityResolvedEvent {};  // a worker has slept itself a level higher
