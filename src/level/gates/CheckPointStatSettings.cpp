#include "level/gates/CheckPointStatSettings.h"

#include "presentation/assets/AddressableFactory.h"

CONTENT(CheckPointStatSettings, AllCheckPointStats)

void CheckPointStatSettings::PreLoad() {
    for (const CheckPointStatData& stat : AllCheckPointStats) AddressableFactory::PreLoadSprite(stat.IconAddress);
}
