#pragma once

class Driver;
struct MetaObstacleInstance;

void openWumbleTab(Driver& game);  // also closes the info popup that appears at the first visit
void tapBell(Driver& game, const MetaObstacleInstance& bell);
