/*
 * Keeps the store, contact and legal addresses as strings that can be changed at run time, some of
 * them derived from others.
 */
#pragma once

#include <string>

// Pages and addresses outside the game. They are settings: a release fills in its own.
class VEKConst {
public:
    static inline std::string marketAppUrl = "market://details?id=example.brannic";
    // Joined once at initialisation, so marketAppUrl must stand above it, and a later change to
    // marketAppUrl does not reach it.
    static inline std::string marketAppUrlForReview = marketAppUrl + "&reviews";
    static inline std::string contactUSEmail = "support@brannic.example";
    static inline std::string facebookUrl = "about:blank";
    static inline std::string naverLoungeUrl = "https://brannic.example/lounge";
    static inline std::string privacyUrl = "https://brannic.example/privacy/ko";
    static inline std::string privacyUrlEn = "https://brannic.example/privacy/en";
    static inline std::string gameUrl = "https://brannic.example/terms";
    static inline std::string refundkrUrl = gameUrl;
    // A copy as well: assigning privacyUrlEn later leaves both gdpr strings as they were.
    static inline std::string gdprUrlAndroid = privacyUrlEn;
    static inline std::string gdprUrliOS = privacyUrlEn;
};
