/*
 * Checks VnCrypto against a fixed ciphertext, with keys set by hand, and then with keys that
 * belong to a folder.
 */
#include "core/io/VnCrypto.h"

#include <gtest/gtest.h>

#include "engine/res/DataFolder.h"

TEST(VnCrypto, SpeaksStandardAesAndAnswersNoneToWhatItCannotRead) {
    VnCrypto::SetKeys("MDEyMzQ1Njc4OWFiY2RlZg==", "fedcba9876543210");
    // As "openssl enc -aes-128-cbc -base64" writes it.
    const char* cipherText = "SZ9P5G50o9WjeLmgSADt8g==";
    EXPECT_EQ(VnCrypto::Encrypt("{\"이름\":1}"), cipherText);
    EXPECT_EQ(VnCrypto::Decrypt(cipherText), "{\"이름\":1}");
    // A failed reading gives an empty optional, while unusable keys in SetKeys throw.
    EXPECT_FALSE(VnCrypto::Decrypt(cipherText, "another key 0123"));
    EXPECT_FALSE(VnCrypto::Decrypt("<html>"));
    EXPECT_FALSE(VnCrypto::Encrypt("text", "short"));
    EXPECT_ANY_THROW(VnCrypto::SetKeys("c2hvcnQ=", "fedcba9876543210"));
}

TEST(VnCrypto, AFolderKeepsTheKeysThatWereDrawnForIt) {
    auto sealIn = [](const std::filesystem::path& folder) {
        VnCrypto::UseKeysOf(folder);
        return VnCrypto::Encrypt("text");
    };
    auto one = DataFolder::MakeTemporary(), other = DataFolder::MakeTemporary();
    auto first = sealIn(one);
    EXPECT_NE(sealIn(other), first);
    // Coming back to the first folder must give the same text again, which proves that its key was
    // stored and not drawn anew.
    EXPECT_EQ(sealIn(one), first);
    using std::filesystem::perms;
    EXPECT_EQ(status(one / "wire.key").permissions(), perms::owner_read | perms::owner_write);
    remove_all(one);
    remove_all(other);
}
