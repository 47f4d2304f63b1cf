#pragma once
#include "minigames/jubbledrop/gates/JDGateData.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "presentation/assets/AssetReference.h"

struct JubbleDropVisualAsset {
    std::optional<JDGateSizes> GateSize;  // if empty, the prefab is stretched to any size
    AssetReference GateVisual;
    FIELDS(GateSize, GateVisual)
};

struct JubbleDropVisualAssets {
    JDLevelTypes levelType{};
    std::vector<JubbleDropVisualAsset> AllGateVisuals;
    FIELDS(levelType, AllGateVisuals)
};

// The prefabs of coins and gates.
struct JubbleDropVisualSettings : AssetObject {
    // Coin prefabs by generation: the cart's coins, their copies, copies of copies, …
    std::vector<AssetReference> AllBalls;
    std::vector<JubbleDropVisualAssets> AllGateVisuals;

    // Returns a gate's prefab. Logs an error and returns null if there is none.
    const AssetReference* GetVisual(JDLevelTypes type, JDGateSizes size) const;
};

// The layout of one drop board. Another file can reuse it with "like", and mirror it with "IsMirrored".
struct JubbleDropSettings : StandardRewardedMiniGameSettings {
    bool IsMirrored = false;
    Asset<JubbleDropVisualSettings> AllVisuals;
    AssetReference Background;  // the scenery, including the cart and the floor where coins score
    std::vector<JDDestroyGateData> AllDestroyedGates;
    std::vector<JDGiantGateData> AllGiantGates;
    std::vector<JDLaunchPadData> AllLaunchPadGates;
    std::vector<JDLockedGateData> AllLockedGates;
    std::vector<JDMultiplierGateData> AllMultiplierGates;
    std::vector<JDRewardGateData> AllRewardGates;
    std::vector<JDWallData> AllWallS;

    std::vector<const JDGateBaseData*> AllGates() const;  // the gates of all lists above

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    bool _hasTurned = false;
};
