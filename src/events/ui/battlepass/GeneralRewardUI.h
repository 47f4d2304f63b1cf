#pragma once
#include "collections/api/MetaWumbleRewards.h"
#include "core/text/LocID.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/api/RewardData.h"

class AddressableImage;
class ConfigService;
class UILocLabelTextMesh;

// A battle pass reward, shown as an icon with its amount (widget events/battlepass/PassReward). Wumbles and the king
// (Vize Dozid) are shown as portraits on a card. Some rewards have an info button.
class GeneralRewardUI : public Component {
public:
    void SetupReward(const RewardHolder& reward);
    void UI_Info();

    bool InfoButtonDisabled = false;  // set this before calling SetupReward

protected:
    // `backgroundImage` is the card behind a portrait, including its frame.
    Ref<AddressableImage> image, backgroundImage, wumbleImage;
    Ref<UILocLabelTextMesh> countLabel, wumbleLabel;
    Ref<SceneObject> magicWumbleContainer, infoButton;
    bool forceMainGame = false;

private:
    const char* CampaignId() const;
    void ShowIcon(const std::string& icon, std::string_view count);
    void ShowPortrait(MetaWumbleRarityTypes rarity, const std::string& picture, LocID name);
    void ShowWumble(const RewardSpecificMetaWumble& copies);

    std::shared_ptr<const RewardData> _reward;
    Inject<ConfigService> _configService;
};

std::string BoostDurationText(int minutes);
