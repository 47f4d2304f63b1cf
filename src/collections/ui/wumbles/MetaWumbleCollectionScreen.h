#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "rewards/ui/cards/CollectionSection.h"
#include "ui/HUDTabScreen.h"

class ActiveCampaign;
class ConfigService;
class IPlayerDataService;
class MetaWumbleInstance;
class MetaWumbleService;
class MetaWumbleUI;
class PinnedHeaders;
class ScrollView;

// The tab of the Wumbles: those that are found, not found and locked, each under its header, and a card for those that
// are still to come. It owns one card for each Wumble.
class MetaWumbleCollectionScreen : public HUDTabScreen {
public:
    void OnInit() override;
    void OnLevelStarted() override;
    void OnEnter() override;
    void OnExit() override { _isEntered = false; }

protected:
    std::string cardTemplate;
    CollectionSection found, notFound, locked;
    Ref<SceneObject> comingSoonGroup;
    Ref<ScrollView> scrollRect;
    Ref<PinnedHeaders> headers;
    Ref<UILocLabelTextMesh> screenHeaderTitle, screenHeaderSubtitle;

private:
    Task<> MakeCards();
    Task<> ShowCards(size_t count);
    void CreateUIMetaWumble();
    void RecalculateAllMetaWumbles();
    void ActivateMetaWumbles(const std::vector<MetaWumbleInstance*>& wumbles, CollectionSection& section,
                             size_t& cardsUsed);
    void ShowInfoOnFirstEntry();

    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    FromLevel<MetaWumbleService> _wumbles;
    std::vector<Ref<MetaWumbleUI>> _cards;
    Task<> _making, _showing;
    bool _isEntered = false;
};
