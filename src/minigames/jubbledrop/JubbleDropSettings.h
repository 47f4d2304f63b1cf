#pragma once
#include "minigames/jubbledrop/gates/JDGateData.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "presentation/assets/AssetReference.h"

struct JubbleDropVisualAsset {
    std::optional<JDGateSizes> GateSize;  // without one, the template stretches to every size
    AssetReference GateVisual;
    FIELDS(GateSize, GateVisual)
};

struct JubbleDropVisualAssets {
    JDLevelTypes levelType{};
    std::vector<JubbleDropVisualAsset> AllGateVisuals;
    FIELDS(levelType, AllGateVisuals)
};

// The templates of coins and gates.
struct JubbleDropVisualSettings : AssetObject {
    std::vector<AssetReference> AllBalls;  // the cart's coins, their copies, the copies of those, …
    std::vector<JubbleDropVisualAssets> AllGateVisuals;

    const AssetReference* GetVisual(JDLevelTypes type, JDGateSizes size) const;  // null, and a line in the log
};

// One board. With "like" and "IsMirrored", a file of one line is a second one.
struct JubbleDropSettings : StandardRewardedMiniGameSettings {
    bool IsMirrored = false;
    Asset<JubbleDropVisualSettings> AllVisuals;
    AssetReference Background;  // the scenery, with the cart and the point gate
    std::vector<JDDestroyGateData> AllDestroyedGates;
    std::vector<JDGiantGateData> AllGiantGates;
    std::vector<JDLaunchPadData> AllLaunchPadGates;
    std::vector<JDLockedGateData> AllLockedGates;
    std::vector<JDMultiplierGateData> AllMultiplierGates;
    std::vector<JDRewardGateData> AllRewardGates;
    std::vector<JDWallData> AllWallS;

    std::vector<const JDGateBaseData*> AllGates() const;  // list by list

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    bool _hasTurned = false;
};
