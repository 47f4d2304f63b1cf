#include "collections/api/MetaWumbleMessages.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/UISaveData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/scroll_view.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/ui/cards/CollectionSection.h"
#include "ui/HUDTabScreen.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PinnedHeaders.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/settings/UIScreensSettings.h"

namespace {
// The Wumbles tab. It has sections for found, not yet found and, in the main campaign, locked Wumbles. The locked
// section ends with a "coming soon" card.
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
    InjectFromLevel<MetaWumbleService> _wumbles;
    std::vector<Ref<MetaWumbleUI>> _cards;
    Task<> _making, _showing;
    bool _isEntered = false;
};
}  // namespace

CONTENT(MetaWumbleCollectionScreen, BASE(HUDTabScreen), cardTemplate, found, notFound, locked, comingSoonGroup,
        scrollRect, headers, screenHeaderTitle, screenHeaderSubtitle)

void MetaWumbleCollectionScreen::OnInit() {
    on([this](const MetaWumblesStatesUpdatedEvent&) {
        if (_isEntered && _wumbles) RecalculateAllMetaWumbles();
    });
    on([this](const MetaWumblesUpdatedEvent&) {
        if (!_isEntered) return;
        for (const Ref<MetaWumbleUI>& card : _cards) card->RefreshData();
    });
}

void MetaWumbleCollectionScreen::OnLevelStarted() {
    _isEntered = false;
    const InjectFromLevel<SystemUnlockingService> unlocks;
    if (unlocks && unlocks->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles)) _making = MakeCards();
}

// Creates one card per frame, to avoid a frame spike when the level starts or the tab opens.
Task<> MetaWumbleCollectionScreen::MakeCards() {
    LoadingTimeTracking::AddLoadingTime("MetaWumble Screen Started");
    while (_wumbles && int(_cards.size()) < _wumbles->GetTotalAvailableWumbles()) {
        CreateUIMetaWumble();
        co_await nextFrame();
    }
    LoadingTimeTracking::AddLoadingTime("MetaWumble Screen ended");
}

void MetaWumbleCollectionScreen::CreateUIMetaWumble() {
    SceneObject& card = spawn(cardTemplate, object().scope(), locked.Grid.get());
    card.setActive(false);
    _cards.emplace_back(card.get<MetaWumbleUI>());
}

void MetaWumbleCollectionScreen::OnEnter() {
    _isEntered = true;
    headers->SetHeaders();
    const auto& looks = _configService->NeedDynamicConfig<UIScreensSettings>();
    screenHeaderTitle->Set(looks.MagicWumblesScreen_Title);
    screenHeaderSubtitle->Set(looks.MagicWumblesScreen_Subtitle);
    _wumbles->RefreshLastSeenNewWumbles();
    RecalculateAllMetaWumbles();
    scrollRect->setVelocity({});
    scrollRect->setVerticalPosition(1);
    headers->UI_UpdateHeaders();
    ShowInfoOnFirstEntry();
}

void MetaWumbleCollectionScreen::RecalculateAllMetaWumbles() {
    const MetaWumblesByState sorted = _wumbles->GetAllSortedWumbles();
    size_t cardsUsed = 0;
    ActivateMetaWumbles(sorted.Found, found, cardsUsed);
    ActivateMetaWumbles(sorted.NotFound, notFound, cardsUsed);
    ActivateMetaWumbles(sorted.Locked, locked, cardsUsed);
    for (size_t i = cardsUsed; i < _cards.size(); ++i) _cards[i]->object().setActive(false);

    const bool showsLocked = !_activeCampaign->IsEvent();
    locked.HeaderPlace->setActive(showsLocked);
    locked.Grid->setActive(showsLocked);
    comingSoonGroup->setSiblingIndex(int(sorted.Locked.size()));

    const std::string& icon = _configService->NeedDynamicConfig<UIMetaWumbleSettings>().GenericShardAtlasID;
    found.HeaderPlace->setActive(true);
    found.Count->Set({LocID("Collection_Owned_akckdbc"),
                      {SpriteAssetTypes::GetAtlasSprite(icon), std::to_string(_wumbles->GetTotalOwnedWumbles()),
                       std::to_string(_wumbles->GetTotalAvailableWumbles())}});
    _showing = ShowCards(cardsUsed);
}

// Shows one card per frame, because a card only loads its portrait when it first becomes visible.
Task<> MetaWumbleCollectionScreen::ShowCards(size_t count) {
    scrollRect->content().layOut();
    for (size_t i = 0; i < count; ++i) {
        if (_cards[i]->object().active()) continue;
        co_await nextFrame();
        _cards[i]->object().setActive(true);
        scrollRect->content().layOut();
    }
}

void MetaWumbleCollectionScreen::ActivateMetaWumbles(const std::vector<MetaWumbleInstance*>& wumbles,
                                                     CollectionSection& section, size_t& cardsUsed) {
    section.Show(int(wumbles.size()));
    for (size_t place = 0; place < wumbles.size(); ++place) {
        if (cardsUsed == _cards.size()) CreateUIMetaWumble();
        MetaWumbleUI& card = *_cards[cardsUsed++];
        section.Put(card.object(), wumbles[place]->Data.name(), int(place));
        card.SetMetaWumbleData(*wumbles[place]);
        card.AllowCardTap(callback([](ElementId id) { publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = id}); }));
    }
}

void MetaWumbleCollectionScreen::ShowInfoOnFirstEntry() {
    UISaveData& shown = *_playerDataService->Section<UISaveData>();
    if (shown.Has(UISaveFlags::EnteredMagicWumbleScree)) return;
    publish(UIShowInfoPopupEvent{.ShowMagicWumbleInfoGroup = true});
    shown.Set(UISaveFlags::EnteredMagicWumbleScree, true);
    publish(SaveGameEvent());
}
