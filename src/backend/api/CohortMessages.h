#pragma once

struct CohortingUpdatedEvent {};  // the player's cohorts have been found anew
struct AdWatchedUpdatedEvent {};  // an advertisement has been counted
