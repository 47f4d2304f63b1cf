#pragma once
#include <string>

#include "engine/data/fields.h"

// Data that the ad service provides about its ads.

ENUM(AdType, AppOpen = 1, Banner = 2, Interstitial = 4, RewardedVideo = 8)
inline constexpr AdType AllAdTypes[] = {AdType::AppOpen, AdType::Banner, AdType::Interstitial, AdType::RewardedVideo};

struct AdInfo {
    std::string AdUnitIdentifier, NetworkName, Placement, AdFormat;
    double Revenue = 0;  // in US dollars
};

struct AdErrorInfo {
    int ErrorCode = 0;
    std::string Message;
    int MediatedNetworkErrorCode = 0;
    std::string MediatedNetworkErrorMessage, AdLoadFailureInfo;
    std::string NetworkName, TestNetworkName;  // from the list of networks that were queried; may be empty
};

struct AdRewardInfo {
    std::string Label;
    int Amount = 0;
};
