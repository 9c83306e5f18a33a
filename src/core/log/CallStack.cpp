#include "core/log/CallStack.h"

#define BOOST_STACKTRACE_USE_BACKTRACE
#include <boost/stacktrace.hpp>
#include <string_view>

using boost::stacktrace::stacktrace;

// Of "(anonymous namespace)::Hero::Attack[abi:cxx11](int)" the name alone.
static std::string FirstName(const stacktrace& calls) {
    std::string name = calls.empty() ? "" : calls[0].name();
    for (std::string_view noise : {"(anonymous namespace)::", "[abi:cxx11]"})
        for (size_t at; (at = name.find(noise)) != name.npos;)
            name.erase(at, noise.size());
    return name.substr(0, name.find('('));
}

namespace vn {

std::string methodName(int upLevel) { return FirstName(stacktrace(size_t(upLevel), 1)); }

std::string parentMethodName() { return FirstName(stacktrace(2, 1)); }

}  // namespace vn
