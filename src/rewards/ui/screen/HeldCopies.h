#pragma once
#include <map>

#include "core/types/Rarities.h"
#include "rewards/api/Copies.h"

class CardInstance;
struct ChestLoot;
struct UIShowMultiRewardPopupEvent;

// How many cards and Wumbles the player seems to hold while one request is presented. Everything is granted before it
// is shown, so this counts back when the request arrives, and up again with each reward that is shown.
class HeldCopies {
public:
    struct CardGain {
        CardInstance& Card;
        int HeldAfter;
    };
    struct WumbleGain {
        MetaWumbleRarityTypes Rarity;
        int HeldAfter;
        bool WasUnowned;  // activating a Wumble spends copies, so until then its count is below zero
        bool Activates() const { return WasUnowned && HeldAfter >= 0; }
    };

    explicit HeldCopies(const UIShowMultiRewardPopupEvent& request);

    // Both throw an Error for a card or Wumble that is unknown or not in the request.
    CardGain Add(const CardCopies& copies);
    WumbleGain Add(const MetaWumbleCopies& copies);
    void AddUnseen(const ChestLoot& loot);  // adds copies granted on top, so that later rewards count on from them

    bool ForceMainGame() const { return _forceMainGame; }
    std::string CampaignId() const;  // the campaign that got the rewards; empty for the one being played

private:
    void TakeBack(const CardCopies& copies);
    void TakeBack(const MetaWumbleCopies& copies);
    CardInstance* FindCard(const std::string& id) const;

    struct Wumble {
        MetaWumbleRarityTypes Rarity;
        int Amount;
    };
    bool _forceMainGame;
    std::map<std::string, int> _cards;
    std::map<ElementId, Wumble> _wumbles;
};
