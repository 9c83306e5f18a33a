/*
 * Looks up each currency's icon among the baked sprites; a currency without an icon is passed
 * over.
 */
#include <gtest/gtest.h>

#include "data/Currencies.h"
#include "engine/gfx/SpriteLibrary.h"

TEST(Currencies, HaveTheirPictures) {
    SpriteLibrary library;
    ASSERT_TRUE(library.Load(BAKED_ASSETS "/sprites"));
    for (const Currency& currency : Currency::All())
        if (!currency.icon.empty())
            EXPECT_TRUE(library.Find("UI/UI_Icon/" + std::string(currency.icon))) << currency.icon;
}
