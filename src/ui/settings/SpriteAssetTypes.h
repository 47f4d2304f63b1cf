#pragma once
#include <string>

enum class ChestTypes;

// Names pictures that stand inside texts.
class SpriteAssetTypes {
public:
    static std::string GetAtlasSprite(const std::string& name) { return "<sprite name=" + name + ">"; }
    static std::string ChestSpriteIds(ChestTypes chest);  // empty for chests that no text names
};
