#pragma once

struct CohortingUpdatedEvent {};  // the player's cohorts have been re-evaluated
struct AdWatchedUpdatedEvent {};  // a watched ad has been counted
