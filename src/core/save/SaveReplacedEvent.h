#pragma once

// Published when the cloud's game has replaced this device's save. The next start loads that game, and this one is no
// longer saved.
struct SaveReplacedEvent {};
