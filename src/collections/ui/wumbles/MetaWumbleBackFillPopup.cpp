#include <utility>

#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "engine/scene/prefab.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/chests/UnseenRewards.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"

// Presents the retroactive gift for levels that were played before Wumbles were added to the game. The gift has already
// been granted; the button only opens the reward screen.
class MetaWumbleBackFillPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowMetaWumbleBackFillPopupEvent& gift) {
        _rewards = gift.Rewards;
        portraits->Fill(gift.Portraits,
                        [](AddressableImage& portrait, const std::string& icon) { portrait.SetSprite(icon); });
        ShowPopup();
    }
    void UI_Leave() override {
        RewardResultsList rewards = _unseen->StillUnseen(std::exchange(_rewards, {}));
        UI_ClosePopup_Cancel();
        if (!rewards.empty()) publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(rewards)});
    }

protected:
    Ref<PooledItems> portraits;

private:
    RewardResultsList _rewards;
    Inject<UnseenRewards> _unseen;
};
CONTENT(MetaWumbleBackFillPopup, BASE(UIPanel_Popup), portraits)
OPENED_BY(MetaWumbleBackFillPopup, MAGICWUMBLES_BACKFILLPOPUP, UIShowMetaWumbleBackFillPopupEvent)
