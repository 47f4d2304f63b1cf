#include "core/save/data/OfferSaveData.h"

int OfferSaveData::GetSubOfferPurchaseCount(size_t index) const {
    return index < SubOfferSaveData.size() ? SubOfferSaveData[index].OfferPurchasedCount : 0;
}

void OfferSaveData::IncrementSubOfferPurchaseCount(size_t index) {
    if (index >= SubOfferSaveData.size()) SubOfferSaveData.resize(index + 1);
    ++SubOfferSaveData[index].OfferPurchasedCount;
}
