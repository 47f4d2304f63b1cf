#pragma once
#include "engine/data/fields.h"

// The kinds of offers, how they are paid and shown, and the groups of products in the shop.

ENUM(OfferTypes, WeeklyOffers, StageOffers, LTEOffers, SpecialOffers, LTEStartingOffer, ChainOffer, BoneRaceOffer,
     TieredOffer, OnTimePopup, MainGameStartingOffer, GemBridging_1, GemBridging_1_5, GemBridging_2, GemBridging_3,
     GemBridging_4, GemBridging_5)

ENUM(OfferPurchaseTypes, IAP, Currency, Free, AdWatch, Xsolla, IAPOrXsolla)

ENUM(OfferVisualTypes, Standard, NormalChain, VerticalChain, Tiered)

ENUM(ShopGroups, Chests, Gems, Elixir, Consumables, SpecialOffers, Top, XsollaGems, DareDiri)

ENUM(IncomeBoostTypes, None, WatchAd_FactoryIncomeBoost)
