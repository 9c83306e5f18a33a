/*
 * Holds one notice with a title, message and link for each language; its dates stay plain text.
 */
#pragma once

#include <string>

#include "engine/base/Fields.h"

// A notice that opens by itself.
struct NoticeInfo {
    FIELDS(NoticeInfo, idx, title_kr, title_en, message_kr, message_en, url_kr, url_en, fromDate,
           toDate)
    int idx = 0;
    std::string title_kr, title_en, message_kr, message_en, url_kr, url_en, fromDate, toDate;
};
