#pragma once
#include "presentation/assets/AssetReference.h"

struct RevUvoduzuGlobalSettings;

ENUM(RevUvoduzuLevelTileTypes, Start, JubbleGroup, CustomTemplate, EndGate, Gate_Full = 10, Gate_Half, Gate_Quarter,
     Gate_Quarter_With_Wall, Empty_Full = 20, Empty_Half, Empty_Quarter)
ENUM(Gates, Full, Half, Quarter, QuarterWithWall)
ENUM(TileSize, Full, Half, Quarter)
ENUM(Operator, Add, Multiply, Subtract, Divide)

int CrowdSizeAfter(int size, Operator op, int value);  // at least 0; dividing by 0 has no effect

// One side of a gate.
struct RevUvoduzuGateOption {
    Operator Op = Operator::Add;
    int Value = 0;
    bool IsRemoved = false;  // whether this side is hidden and has no effect
};

struct RevUvoduzuGateParameters {
    Operator leftOperator{}, rightOperator{};
    int leftValue = 0, rightValue = 0;
    bool removeLeftGate = false, removeRightGate = false;
    FIELDS(leftOperator, leftValue, removeLeftGate, rightOperator, rightValue, removeRightGate)

    RevUvoduzuGateOption Left() const { return {leftOperator, leftValue, removeLeftGate}; }
    RevUvoduzuGateOption Right() const { return {rightOperator, rightValue, removeRightGate}; }
};

// Base class of the settings for one tile of a track.
struct RevUvoduzuLevelTileSettings : LivingObject {
    virtual RevUvoduzuLevelTileTypes TileType() const = 0;
    // Returns the tile's prefab. Throws if there is none.
    virtual const AssetReference& GetTilePrefab(const RevUvoduzuGlobalSettings& catalogue) const;
    virtual void Mirror() {}  // swaps left and right
};

struct RevUvoduzuLevelTileSettings_Start : RevUvoduzuLevelTileSettings {
    RevUvoduzuLevelTileTypes TileType() const override { return RevUvoduzuLevelTileTypes::Start; }
};

struct RevUvoduzuLevelTileSettings_End : RevUvoduzuLevelTileSettings {
    RevUvoduzuLevelTileTypes TileType() const override { return RevUvoduzuLevelTileTypes::EndGate; }
};

struct RevUvoduzuLevelTileSettings_JubbleGroup : RevUvoduzuLevelTileSettings {
    int JubbleCount = 10;  // the number of enemies
    RevUvoduzuLevelTileTypes TileType() const override { return RevUvoduzuLevelTileTypes::JubbleGroup; }
};

struct RevUvoduzuLevelTileSettings_CustomTemplate : RevUvoduzuLevelTileSettings {
    AssetReference Template;
    bool IsMirrored = false;
    void Mirror() override { IsMirrored = !IsMirrored; }
    RevUvoduzuLevelTileTypes TileType() const override { return RevUvoduzuLevelTileTypes::CustomTemplate; }
    const AssetReference& GetTilePrefab(const RevUvoduzuGlobalSettings&) const override { return Template; }
};

struct RevUvoduzuLevelTileSettings_Gate : RevUvoduzuLevelTileSettings {
    Gates TileSize = Gates::Full;
    float GateRatio = 0.5f;  // the divider's position, from 0 (left) to 1 (right)
    float GateSwing = 0;     // how far the divider slides to each side, as a fraction of the gate's width
    RevUvoduzuGateParameters DebugParameters;
    void Mirror() override;
    RevUvoduzuLevelTileTypes TileType() const override;
};

struct RevUvoduzuLevelTileSettings_Empty : RevUvoduzuLevelTileSettings {
    ::TileSize TileSize = ::TileSize::Full;
    RevUvoduzuLevelTileTypes TileType() const override;
};

struct RevUvoduzuLevelTileDefaultConfiguration {
    RevUvoduzuLevelTileTypes TileType{};
    AssetReference Template;
    FIELDS(TileType, Template)
};

// The settings shared by all tracks, such as the prefabs they are built from.
struct RevUvoduzuGlobalSettings : AssetObject {
    AssetReference CharacterTemplate;  // the player's crowd
    int Tries = 1;                     // how many tries the player has; the last death ends the game
    std::vector<RevUvoduzuLevelTileDefaultConfiguration> TileTypeDefaultConfigurations;
    AssetReference StartVisualTemplate, EndVisualTemplate;
    std::vector<AssetReference> MiddleVisualTemplates;

    const AssetReference* PrefabOf(RevUvoduzuLevelTileTypes type) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
