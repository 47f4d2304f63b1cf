#pragma once

class Driver;
struct MetaObstacleInstance;

void openWumbleTab(Driver& game);  // and closes the page that explains it at the first visit
void tapBell(Driver& game, const MetaObstacleInstance& bell);
