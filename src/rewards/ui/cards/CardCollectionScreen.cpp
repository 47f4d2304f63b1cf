#include "rewards/ui/cards/CardCollectionScreen.h"

#include <algorithm>
#include <tuple>

#include "core/application/LoadingTimeTracking.h"
#include "core/config/ConfigService.h"
#include "engine/canvas/image.h"
#include "engine/canvas/scroll_view.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/IBuildingCardUsage.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardRecommendation.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/lists/PinnedHeaders.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UIScreensSettings.h"

CONTENT(CardCollectionScreen, BASE(HUDTabScreen), cardUITemplate, found, notFound, locked, scrollRect, headers,
        screenHeaderTitle, screenHeaderSubtitle, screenHeaderBackground)

static constexpr size_t TilesMadePerFrame = 3, TilesShownAtOnce = 13;

void CardCollectionScreen::OnInit() {
    on([this](const CardStatesUpdatedEvent&) { OnCardStatesUpdated(); });
    on([this](const CardsUpdatedEvent&) {
        if (_isEntered && _cardUsage) UpdateAllCards();
    });
    on(&CardCollectionScreen::CardsUpdated);
}

void CardCollectionScreen::OnLevelStarted() {
    LoadingTimeTracking::AddLoadingTime("CardsScreen Started");
    OnExited();
    OnCardStatesUpdated();
}

// Schedules a rebuild of the tiles. Several calls in one frame cause only one rebuild.
void CardCollectionScreen::OnCardStatesUpdated() {
    _isOutOfDate = true;
    _preparing = Prepare();
}

Task<> CardCollectionScreen::Prepare() {
    co_await nextFrame();
    while (_cardUsage && _allCards.size() < _cardService->GetAllCards().size()) {
        CreateUICard();
        if (_allCards.size() % TilesMadePerFrame == 0) co_await nextFrame();
    }
    if (!_cardUsage || !_isOutOfDate) co_return;  // _cardUsage is null in mini-games, which have no tabs
    RecalculateAllCards();
    UpdateAllCards();
    if (_isEntered)
        _showing = SlowShowCards();
    else
        LoadingTimeTracking::AddLoadingTime("CardsScreen ended");
}

void CardCollectionScreen::CreateUICard() {
    SceneObject& tile = spawn(cardUITemplate, object().scope(), locked.Grid.get());
    tile.setActive(false);
    _allCards.emplace_back(tile.get<CardUI>());
}

void CardCollectionScreen::RecalculateAllCards() {
    _isOutOfDate = false;
    std::vector<CardInstance*> owned, unowned, unavailable;
    for (CardInstance* card : _cardService->GetAllCards())
        (card->OwnsCard() ? owned : card->Locked() ? unavailable : unowned).push_back(card);
    const auto byRarity = [](const CardInstance* card) {
        return std::tuple(card->CardRarity(), card->UnlockLevel(), card->CardDataIndex());
    };
    const auto byUnlock = [](const CardInstance* card) {
        return std::tuple(!card->IsManuallyUnlocked(), card->UnlockLevel(), card->CardDataIndex());
    };
    std::ranges::sort(owned, {}, byRarity);
    std::ranges::sort(unowned, {}, byRarity);
    std::ranges::sort(unavailable, {}, byUnlock);

    _cardCount = 0;
    ActivateCards(owned, found);
    ActivateCards(unowned, notFound);
    ActivateCards(unavailable, locked);
    for (size_t i = _cardCount; i < _allCards.size(); ++i) _allCards[i]->object().setActive(false);

    const std::string& icon = _configService->NeedDynamicConfig<UICardsSettings>().GenericCardAtlasID;
    found.HeaderPlace->setActive(true);
    found.Count->Set(
        {LocID("Collection_Owned_akckdbc"),
         {SpriteAssetTypes::GetAtlasSprite(icon), std::to_string(owned.size()), std::to_string(_cardCount)}});
}

void CardCollectionScreen::ActivateCards(const std::vector<CardInstance*>& cards, CollectionSection& section) {
    section.Show(int(cards.size()));
    for (size_t place = 0; place < cards.size(); ++place) {
        if (_cardCount == _allCards.size()) CreateUICard();
        CardUI& tile = *_allCards[_cardCount++];
        section.Put(tile.object(), cards[place]->CardID(), int(place));
        tile.SetCardData(*cards[place]);
        tile.AllowCardTap(callback(&CardCollectionScreen::CardTapped));
    }
}

void CardCollectionScreen::UpdateAllCards() {
    const std::vector<CardInstance*>& cards = _cardService->GetAllCards();
    const auto& advice = _configService->NeedDynamicConfig<CardSettings>().Recommendation;
    const CardInstance* recommended = RecommendedCard(cards, *_gemPrices, *_cardUsage, advice);
    for (CardInstance* card : cards) {
        card->SetActiveBadge(card->OwnsCard() && _cardUsage->HasCardActive(card->CardID()));
        card->SetRecommendedBadge(card == recommended);
    }
    for (const Ref<CardUI>& tile : _allCards) {
        tile->RefreshCardData();
        tile->UpdateBadges();
    }
}

void CardCollectionScreen::CardsUpdated(const CardUpdatedEvent& message) {
    if (!_isEntered) return;
    if (SceneObject* tile = found.Grid->child(message.CardID)) tile->get<CardUI>()->RefreshCardData();
}

void CardCollectionScreen::OnEnter() {
    _isEntered = true;
    if (_isOutOfDate) RecalculateAllCards();
    UpdateAllCards();
    _cardService->RefreshLastSeenNewCards();

    const auto& looks = _configService->NeedDynamicConfig<UIScreensSettings>();
    screenHeaderTitle->Set(looks.CardsScreen_Title);
    screenHeaderTitle->TextMesh().setMaterial(
        _configService->NeedDynamicConfig<UIPopupsSettings>().TitlePanelTextMaterial);
    screenHeaderSubtitle->Set(looks.CardsScreen_Subtitle);
    screenHeaderBackground->setColor(looks.ScreenHeaderBackgroundColor);
    headers->SetHeaders();

    _showing = SlowShowCards();
    scrollRect->setVelocity({});
    scrollRect->setVerticalPosition(1);
}

// Shows the first tiles at once and the others one per frame, because a tile lays out its texts when it is first shown.
Task<> CardCollectionScreen::SlowShowCards() {
    for (size_t i = 0; i < _cardCount; ++i) {
        if (_allCards[i]->object().active()) continue;
        if (i >= TilesShownAtOnce) {
            UpdateLayout();
            co_await nextFrame();
        }
        _allCards[i]->object().setActive(true);
    }
    UpdateLayout();
}

void CardCollectionScreen::UpdateLayout() {
    scrollRect->content().layOut();
    headers->UI_UpdateHeaders();
}

void CardCollectionScreen::OnExit() { _isEntered = false; }

void CardCollectionScreen::OnExited() {
    _showing = {};
    for (const Ref<CardUI>& tile : _allCards) tile->object().setActive(false);
}

void CardCollectionScreen::CardTapped(CardUI& tile) {
    if (tile.Card()) publish(UIShowCardInfoPopupEvent{.CardID = tile.Card()->CardID(), .Source = "CardCollection"});
}
