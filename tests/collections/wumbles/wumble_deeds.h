#pragma once

class Driver;
class SceneObject;
struct MetaObstacleInstance;

void openWumbleTab(Driver& game);  // and closes the page that explains it at the first visit
void tapBell(Driver& game, const MetaObstacleInstance& bell);

// What an eager player does about Wumbles, by touches. Each is false when there is nothing to do.
bool clearBell(Driver& game);
bool upgradeWumble(Driver& game);
