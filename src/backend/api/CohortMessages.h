#pragma once

struct AdWatchedUpdatedEvent {};  // an advertisement has been counted
