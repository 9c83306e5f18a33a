#include "core/log/CallStack.h"

#define BOOST_STACKTRACE_USE_BACKTRACE
#include <boost/stacktrace.hpp>
#include <string_view>

#include "core/log/CallSite.h"
#include "engine/text/Format.h"

using boost::stacktrace::stacktrace;

// "Hero::Attack(int)" of "(anonymous namespace)::Hero::Attack[abi:cxx11](int)".
static std::string WithoutNoise(std::string call) {
    for (std::string_view noise :
         {"(anonymous namespace)::", "(anonymous class)::", "[abi:cxx11]", "decltype(auto) "})
        for (size_t at; (at = call.find(noise)) != call.npos;)
            call.erase(at, noise.size());
    return call;
}

// "Hero::Attack" of "Damage *Hero::Attack(std::function<void ()>) const".
static std::string NameOf(const std::string& call) {
    std::string name;
    int inside = 0;  // angle brackets
    for (size_t at = 0; at < call.size(); ++at) {
        // The brackets of "operator()" and "operator<" are part of the name.
        if (inside == 0 && call.compare(at, 8, "operator") == 0)
            return name + call.substr(at, call.find('(', at + 9) - at);
        char c = call[at];
        if (inside == 0 && c == '(' && !name.empty())
            break;
        inside += (c == '<') - (c == '>');
        name += c;
        if (inside == 0 && (c == ' ' || c == '*' || c == '&' || c == '('))
            name.clear();  // that was the type of its answer
    }
    return name;
}

static std::string FirstCall(const stacktrace& calls) {
    return WithoutNoise(calls.empty() ? "" : calls[0].name());
}

static std::string FirstName(const stacktrace& calls) { return NameOf(FirstCall(calls)); }

static std::string FirstNameAndParams(const stacktrace& calls) {
    std::string call = FirstCall(calls);
    size_t type = call.rfind("::", call.find('('));
    return type == call.npos ? call : call.substr(type + 2);
}

namespace vn {

std::string currentMethodName(std::source_location at) {
    return NameOf(WithoutNoise(at.function_name()));
}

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
