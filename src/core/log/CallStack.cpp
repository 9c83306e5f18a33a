#include "core/log/CallStack.h"

#define BOOST_STACKTRACE_USE_BACKTRACE
#include <boost/stacktrace.hpp>
#include <string_view>

#include "engine/text/Format.h"

using boost::stacktrace::stacktrace;

// "Hero::Attack(int)" of "(anonymous namespace)::Hero::Attack[abi:cxx11](int)".
static std::string FirstCall(const stacktrace& calls) {
    std::string call = calls.empty() ? "" : calls[0].name();
    for (std::string_view noise : {"(anonymous namespace)::", "[abi:cxx11]"})
        for (size_t at; (at = call.find(noise)) != call.npos;)
            call.erase(at, noise.size());
    return call;
}

static std::string FirstName(const stacktrace& calls) {
    std::string call = FirstCall(calls);
    return call.substr(0, call.find('('));
}

static std::string FirstNameAndParams(const stacktrace& calls) {
    std::string call = FirstCall(calls);
    size_t type = call.rfind("::", call.find('('));
    return type == call.npos ? call : call.substr(type + 2);
}

namespace vn {

std::string methodName(int upLevel) { return FirstName(stacktrace(size_t(upLevel), 1)); }

std::string parentMethodName() { return FirstName(stacktrace(2, 1)); }

std::string currnetMethodNameAndParams() { return FirstNameAndParams(stacktrace(1, 1)); }

std::string parentMethodNameAndParams() { return FirstNameAndParams(stacktrace(2, 1)); }

std::string getLastCallStackInfoString(int upLevel, bool ansi) {
    stacktrace calls(size_t(upLevel), 2);
    if (calls.empty())
        return "";
    bool isTrace = calls.size() > 1 && FirstCall(calls).starts_with("vn::trace");
    // The address is where the call returns to, which may belong to the next line.
    boost::stacktrace::frame call(static_cast<const char*>(calls[isTrace].address()) - 1);
    std::string file = call.source_file();
    return file.empty()
               ? ""
               : Format(ansi ? "        \x1b[30m( {0}: {1} )\x1b[m" : "        ( {0}: {1} )",
                        file.substr(file.rfind('/') + 1), call.source_line());
}

}  // namespace vn
