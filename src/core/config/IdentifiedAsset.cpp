#include "core/config/IdentifiedAsset.h"

CONTENT(IdentifiedAsset, Id)

std::string IdentifiedAsset::ToString() const { return format("{} (ID: {})", name(), Id.ToString()); }
