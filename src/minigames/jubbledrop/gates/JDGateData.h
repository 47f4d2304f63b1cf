#pragma once
#include "engine/data/content.h"
#include "engine/math/math.h"

struct MiniGameRewardBase;

// These structs describe the gates and walls in a board's settings file.

ENUM(JDLevelTypes, DestroyGate, GiantGate, LaunchPadGate, LockedGate, MultiplierGate, MysteryGate, RewardGate,
     DiagonalWall_R, DiagonalWall_L, VWall, VerticalWall)
ENUM(JDGateSizes, OneByOne, TwoByOne, ThreeByOne, FourByOne, FiveByOne, SixByOne)  // from 2 to 12 units wide

struct JDGateBaseData {
    virtual JDLevelTypes LevelType() const = 0;
    virtual void Mirror();  // swaps left and right

    Vec3 Position;
    JDGateSizes GateSize = JDGateSizes::OneByOne;
    bool IsMysteryGate = false;                        // hidden under a cover until a coin touches it
    bool ShowLeftSide = false, ShowRightSide = false;  // whether the gate has a post on this side

    bool IsMovableGate = false;                        // whether the gate moves back and forth
    Vec2 MoveEndPosition;                              // the other end of the movement, relative to Position
    float MovableSpeed = 5, MovableStartingValue = 0;  // units per second; the starting point, from 0 to 1

    FIELDS(Position, GateSize, IsMysteryGate, IsMovableGate, MovableSpeed, MovableStartingValue, MoveEndPosition,
           ShowLeftSide, ShowRightSide)
};

struct JDDestroyGateData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return JDLevelTypes::DestroyGate; }
    int AmountToDestroy = 2;
    FIELDS(BASE(JDGateBaseData), AmountToDestroy)
};

struct JDGiantGateData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return JDLevelTypes::GiantGate; }
    FIELDS(BASE(JDGateBaseData))
};

struct JDLaunchPadData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return JDLevelTypes::LaunchPadGate; }
    float LaunchForce = 350;
    FIELDS(BASE(JDGateBaseData), LaunchForce)
};

struct JDLockedGateData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return JDLevelTypes::LockedGate; }
    int UnlockRequirement = 1;  // the total weight of coins that breaks the gate
    FIELDS(BASE(JDGateBaseData), UnlockRequirement)
};

struct JDMultiplierGateData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return JDLevelTypes::MultiplierGate; }
    int Multiplier = 3;
    FIELDS(BASE(JDGateBaseData), Multiplier)
};

struct JDRewardGateData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return JDLevelTypes::RewardGate; }
    std::vector<Asset<MiniGameRewardBase>> Rewards;  // the gate gives one of these at random
    FIELDS(BASE(JDGateBaseData), Rewards)
};

struct JDWallData final : JDGateBaseData {
    JDLevelTypes LevelType() const override { return WallType; }
    void Mirror() override;
    JDLevelTypes WallType = JDLevelTypes::VerticalWall;
    FIELDS(BASE(JDGateBaseData), WallType)
};
