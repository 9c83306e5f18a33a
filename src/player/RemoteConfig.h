#pragma once

#include <string>

#include "engine/base/Fields.h"

// Settings that the server's operator decides. They come with the login and by push, and
// User::eventChangeRemoteConfig follows.
struct RemoteConfig {
    FIELDS(RemoteConfig, useErrorLog, showCouponButtonInIOS, useCouponUrlForIOS, couponUrlForIOS,
           remainReqCheckTimeNormal, autoPowerSaving, powerSavingFrameRate,
           showRewardAdFailedToLoaded, showRewardAdFailedToShow, fpsLow, fpsMedium, fpsHigh)

    static RemoteConfig current;

    bool useErrorLog = false;
    bool showCouponButtonInIOS = false, useCouponUrlForIOS = false;
    std::string couponUrlForIOS;
    float remainReqCheckTimeNormal = 4;  // seconds until the player is asked to wait for an answer
    float autoPowerSaving = 5;           // minutes without input
    int powerSavingFrameRate = 15;
    bool showRewardAdFailedToLoaded = false, showRewardAdFailedToShow = false;
    int fpsLow = 30, fpsMedium = 60, fpsHigh = 120;
};

inline RemoteConfig RemoteConfig::current;
