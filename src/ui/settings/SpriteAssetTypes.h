#pragma once
#include <string>

enum class ChestTypes;

// Builds tags and names for inline sprites in text.
class SpriteAssetTypes {
public:
    static std::string GetAtlasSprite(const std::string& name) { return "<sprite name=" + name + ">"; }
    static std::string ChestSpriteIds(ChestTypes chest);  // empty for chests without an inline sprite
};
