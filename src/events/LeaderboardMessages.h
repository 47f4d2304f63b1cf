#pragma once

struct LeaderboardClaimResultEvent {};  // the final placement is shown
