#pragma once
#include "presentation/assets/AssetReference.h"

struct RevUvoduzuGlobalSettings;

ENUM(RevUvoduzuLevelTileTypes, Start, JubbleGroup, CustomTemplate, EndGate, Gate_Full = 10, Gate_Half, Gate_Quarter,
     Gate_Quarter_With_Wall, Empty_Full = 20, Empty_Half, Empty_Quarter)
ENUM(Gates, Full, Half, Quarter, QuarterWithWall)
ENUM(TileSize, Full, Half, Quarter)
ENUM(Operator, Add, Multiply, Subtract, Divide)

int CrowdSizeAfter(int size, Operator op, int value);  // never below 0; a division by 0 changes nothing

// One side of a gate.
struct RevUvoduzuGateOption {
    Operator Op = Operator::Add;
    int Value = 0;
    bool IsRemoved = false;  // this side is not shown and changes nothing
};

struct RevUvoduzuGateParameters {
    Operator leftOperator{}, rightOperator{};
    int leftValue = 0, rightValue = 0;
    bool removeLeftGate = false, removeRightGate = false;
    FIELDS(leftOperator, leftValue, removeLeftGate, rightOperator, rightValue, removeRightGate)

    RevUvoduzuGateOption Left() const { return {leftOperator, leftValue, removeLeftGate}; }
    RevUvoduzuGateOption Right() const { return {rightOperator, rightValue, removeRightGate}; }
};

// The settings of one stretch of a track.
struct RevUvoduzuLevelTileSettings : LivingObject {
    virtual RevUvoduzuLevelTileTypes TileType() const = 0;
    // Returns the prefab of this stretch, or throws if there is none.
    virtual const AssetReference& GetTilePrefab(const RevUvoduzuGlobalSettings& catalogue) const;
    virtual void Mirror() {}  // left and right change places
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
    float GateRatio = 0.5f;  // where the divider stands, from the left
    float GateSwing = 0;     // how far the divider slides to both sides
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

// The prefabs that tracks are built of.
struct RevUvoduzuGlobalSettings : AssetObject {
    AssetReference CharacterTemplate;  // the player's crowd
    int Tries = 1;                     // how often the player may try; the last death ends the game
    std::vector<RevUvoduzuLevelTileDefaultConfiguration> TileTypeDefaultConfigurations;
    AssetReference StartVisualTemplate, EndVisualTemplate;
    std::vector<AssetReference> MiddleVisualTemplates;

    const AssetReference* PrefabOf(RevUvoduzuLevelTileTypes type) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
