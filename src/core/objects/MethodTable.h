#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A value that a text names: the kind decides which operation is meant.
using MethodArgument = std::variant<bool, int, float, std::string>;

// Operations of a class that texts may call by name, such as the codes that open a screen. Only
// what is listed here can be called, with exactly these kinds of arguments.
//
//     static const MethodTable<Navigator> table{{"Goto_Shop", &Navigator::Goto_Shop}, ...};
//     if (!table.Invoke(navigator, "Goto_Shop", {3})) ...
template <class T>
class MethodTable {
public:
    struct Entry {
        template <class Result, class... Args>
        Entry(std::string_view name, Result (T::*method)(Args...)) : name(name) {
            accepts = [](const std::vector<MethodArgument>& args) {
                return Accepts<std::decay_t<Args>...>(args, std::index_sequence_for<Args...>());
            };
            call = [method](T& object, const std::vector<MethodArgument>& args) {
                Call(object, method, args, std::index_sequence_for<Args...>());
            };
        }

        std::string name;
        std::function<bool(const std::vector<MethodArgument>&)> accepts;
        std::function<void(T&, const std::vector<MethodArgument>&)> call;

    private:
        template <class... Args, size_t... i>
        static bool Accepts(const std::vector<MethodArgument>& args, std::index_sequence<i...>) {
            return args.size() == sizeof...(Args) && (std::holds_alternative<Args>(args[i]) && ...);
        }
        template <class Result, class... Args, size_t... i>
        static void Call(T& object, Result (T::*method)(Args...),
                         const std::vector<MethodArgument>& args, std::index_sequence<i...>) {
            (object.*method)(std::get<std::decay_t<Args>>(args[i])...);
        }
    };

    MethodTable(std::initializer_list<Entry> entries) : entries(entries) {}

    // False when nothing of that name takes these arguments.
    bool Invoke(T& object, std::string_view name, const std::vector<MethodArgument>& args) const {
        for (const Entry& entry : entries)
            if (entry.name == name && entry.accepts(args)) {
                entry.call(object, args);
                return true;
            }
        return false;
    }

private:
    std::vector<Entry> entries;
};
