#pragma once

struct OfferPurchasedEvent {};
struct IAPPurchasedEvent {  // sent once for each purchase for real money
    float Cost = 0;
};

// These messages mark the steps of an animation in a chain of offers: the bought step gets a tick and disappears, then
// the next step slides in and loses its lock.

struct UIChainOfferClaimedEvent {};
struct UIChainOfferClaimedTickAppearsEvent {};
struct UIChainOfferOfferDisappearsEvent {};
struct UIChainOfferMovesToNewPositionEvent {};
struct UIChainOfferLockAnimatesEvent {};

struct UIChainOfferTapLockedOfferEvent {};
