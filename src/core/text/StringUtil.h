#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/io/Crypto.h"
#include "engine/text/DateTime.h"

// Operations on texts: countdowns, what players may type, ids, escapes, compression.
namespace StringUtil {

inline constexpr std::string_view DEFAULT_BASE_STR =
    "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
inline constexpr std::string_view DEFAULT_BASE_CAPITAL_STR = DEFAULT_BASE_STR.substr(0, 36);
inline constexpr std::string_view DEFAULT_ALPHA_CAPTIAL_STR = DEFAULT_BASE_STR.substr(10, 26);
inline constexpr std::string_view INDENT_STRING = "    ";

// --- Compression
Bytes Compress(ByteView data);
Bytes Decompress(ByteView data);
std::string CompressStrToBase64(std::string_view str);
std::string CompressBytesToBase64(ByteView bytes);
std::string DecompressBase64ToStr(std::string_view compressedB64);
Bytes DecompressBase64ToBytes(std::string_view compressedB64);

// --- Countdowns: "D-1, 01h", "01h 02m", "02m 05s", "07s"
std::string GetRemainingTimeText(TimeSpan remainingTimeSpan, bool alwaysShowDays = false);
std::string GetRemainingHourTimeText(TimeSpan remainingTimeSpan, bool alwaysShowDays = false);
std::string SecondsToTimeString(int seconds);     // 01:01:01
std::string SecondsToTimeMinString(int seconds);  // 61:01
std::string GetPriceString(std::string_view price);

// --- What players type
// Every typed character is accepted.
char32_t OnValidateInputChar(std::string_view text, int charIndex, char32_t addedChar);
bool CheckEmojiString(std::string_view str);

// Removes markup and emoji until none is left, also what only comes together by the removing.
std::string StripEmoji(std::string_view str, bool stripTags = true);
std::string StripTags(std::string_view str);

// --- Keys of texts
std::string GetJSONStringFromIDStr(std::string_view idStr);
bool CheckProperKey(std::string_view key);
bool CheckHangul(std::string_view str);
bool CheckTextFromCode(std::string_view key);
bool IsNullOrWhiteSpace(std::string_view value);
std::string PascalCaseString(std::string_view str);
std::string Repeat(std::string_view value, int count);

// --- Ids and numbers in any alphabet
std::string GetRandomIdString(int length = 5);
std::string GetUuidString();
std::string IntToString(int64_t value, std::string_view baseChars);
std::string IntToString(int64_t value, int targetDigitBase);
int64_t StringToInt(std::string_view s, std::string_view baseChars);

std::string BytesToString(ByteView bytes);
Bytes StringToBytes(std::string_view str);
std::string GetMD5Hash(std::string_view value);

std::string FormatJson(std::string_view str);  // indented

// New names from a pattern: "*" is the old name, "#" a counter from 1, "@" an index, "$" letters.
std::vector<std::string> RenameParseAll(std::string_view nameQuery,
                                        const std::vector<std::string>& oriNames);

// A backslash comes back from Escape doubled: only texts without one survive both ways.
std::string Escape(std::string_view s, bool removeCR = true);
std::string Unescape(std::string_view s, bool removeCR = true);
std::string RemoveCR(std::string_view s);

}  // namespace StringUtil
