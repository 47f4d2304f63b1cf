#pragma once
#include "core/config/ToggleMapping.h"
#include "level/ui/popups/BaseActivatePopup.h"

class BannerTagUI;
class BoneRaceRow;
class CardService;
class GateItemsRow;
class GateLock;
class ICoOpetitionRaceService;
class IMetaWumbleInfo;
class LevelCurrencyController;
class UILocLabelTextMesh;

// Opens the last gate, which ends the level, and tells what the next one brings. If something precious or a running
// race would be left behind, the player is asked once more.
class EndLevelActivatePopup : public BaseActivatePopup {
public:
    void OnShowPopup(const UIShowEndLevelActivatePopupEvent& message);
    void Btn_Activate();
    void ShowJubbleChaseInfoPopup();
    void ShowRevUvoduzuInfoPopup();

protected:
    ActivationObjectTypes ActivationObjectType() const override { return ActivationObjectTypes::Gate; }
    void OnHidden() override;

    Ref<GateLock> _lock;
    Ref<UILocLabelTextMesh> titleText, infoTextText;
    SceneObjects waysOn;  // all that promises a next quarry
    Ref<SceneObject> _unlockNewCardsParent, unlockNewMagicWumblesParent, jubbleChaseActiveNextLevel;
    SceneObjects revUvoduzuObjects, jubbleDropObjects;  // for the one or the other mini-game
    Ref<BannerTagUI> bannerTagUI;
    Ref<BoneRaceRow> petBoneRaceGroup;
    Ref<GateItemsRow> consumableExtraRoot;

private:
    void ShowWhatComesNext();
    bool NextLevelHasRace() const;
    struct Unclaimed {
        GridVector Place;
        std::string Icon;
        bool MustBeDugOut = false;
    };
    std::vector<Unclaimed> WhatIsUnclaimed() const;
    void CheckCoopRewardFlow();
    void Activate();
    Task<> OpenGate();

    FromLevel<LevelCurrencyController> _currencies;
    FromLevel<CardService> _cardService;
    FromLevel<IMetaWumbleInfo> _metaWumbles;
    FromLevel<ICoOpetitionRaceService> _coopRace;
    Task<> _activating;
};
