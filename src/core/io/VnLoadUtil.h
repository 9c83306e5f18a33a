#pragma once

#include <string>

#include "core/io/VnJsonUtil.h"
#include "engine/loop/Task.h"

namespace VnLoadUtil {

// A file that came with the game, or any address. Runs on a worker thread.
Bytes LoadBytes(const std::string& fileNamePath);

// As text, as bytes, or read into a record; then the file may be enciphered.
template <class T>
Task<T> LoadStreamingAsset(std::string fileNamePath) {
    Bytes bytes = co_await OnWorker([fileNamePath] { return LoadBytes(fileNamePath); });
    if constexpr (std::is_same_v<T, Bytes>)
        co_return bytes;
    else if constexpr (std::is_same_v<T, std::string>)
        co_return TextOf(bytes);
    else
        co_return VnJsonUtil::ParseJsonBytes<T>(bytes);
}

}  // namespace VnLoadUtil
