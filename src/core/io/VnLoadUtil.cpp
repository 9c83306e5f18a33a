#include "core/io/VnLoadUtil.h"

#include "core/io/Transfer.h"
#include "engine/res/Resources.h"

Bytes VnLoadUtil::LoadBytes(const std::string& fileNamePath) {
    if (fileNamePath.find("://") != fileNamePath.npos)
        return Transfer::Get(fileNamePath);
    auto text = Resources::Text(fileNamePath);
    if (!text)
        throw Error(ErrorKind::io, "There is no file " + fileNamePath);
    return {text->begin(), text->end()};
}
