#pragma once

#include <string>

#include "core/io/Crypto.h"

// Whole files to and from other places: http, https, ftp and file addresses. Blocks its thread, so
// it belongs on a worker. Failures are io errors that never name the password.
namespace Transfer {

Bytes Get(const std::string& address);

struct Login {
    std::string name, password;
};
void Upload(const std::string& address, const Login& login, ByteView data);

}  // namespace Transfer
