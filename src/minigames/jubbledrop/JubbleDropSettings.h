#pragma once
#include "minigames/jubbledrop/gates/JDGateData.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "presentation/assets/AssetReference.h"

struct JubbleDropVisualAsset {
    std::optional<JDGateSizes> GateSize;  // without one, the prefab stretches to every size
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
    std::vector<AssetReference> AllBalls;  // the cart's coins, their copies, the copies of those, …
    std::vector<JubbleDropVisualAssets> AllGateVisuals;

    const AssetReference* GetVisual(JDLevelTypes type, JDGateSizes size) const;  // null if missing, which is logged
};

// One board. Another file can hold its mirror image: it names this board with "like" and sets "IsMirrored".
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

    std::vector<const JDGateBaseData*> AllGates() const;  // the gates of all lists, one list after the other

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    bool _hasTurned = false;
};
