#pragma once

struct CohortingUpdatedEvent {};  // the player's cohorts have been determined anew
struct AdWatchedUpdatedEvent {};  // an advertisement has been counted
