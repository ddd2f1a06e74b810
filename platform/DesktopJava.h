// The Java side made of C++ functions, for the desktop program and for tests. While it lives it
// is the virtual machine that platform::JavaMethod calls.
//
//     DesktopJava java;
//     java.add("com/kestrom/orvel/dravel/SystemUIUtil", "isWifiEnabled", [] { return true; });
//
// The signature follows from the function's type, as in JavaBridge.h. It knows the calls that the
// library makes; any other call of the JNI ends the program with a message.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/JavaBridge.h"

namespace platform {

class DesktopJava {
public:
    DesktopJava();
    ~DesktopJava();
    DesktopJava(const DesktopJava&) = delete;
    DesktopJava& operator=(const DesktopJava&) = delete;

    // A function that is there already is replaced.
    template <class Function>
    void add(const std::string& className, const std::string& name, Function function) {
        addFunction(className, name, std::function(std::move(function)));
    }

    // For calling the library's exported entry points as Java does.
    JavaVM* vm();
    JNIEnv* environment();

private:
    using Method = std::function<JavaValue(const std::vector<JavaValue>&)>;
    struct Machine;

    template <class Result, class... Arguments>
    void addFunction(const std::string& className, const std::string& name,
                     std::function<Result(Arguments...)> function) {
        addMethod(className, name, javaSignature<Result, std::decay_t<Arguments>...>(),
                  [function = std::move(function)](const std::vector<JavaValue>& values) {
                      return invoke<Result, std::decay_t<Arguments>...>(
                          function, values, std::index_sequence_for<Arguments...>());
                  });
    }

    template <class Result, class... Arguments, class Function, size_t... Index>
    static JavaValue invoke(const Function& function, const std::vector<JavaValue>& values,
                            std::index_sequence<Index...>) {
        if constexpr (std::is_void_v<Result>) {
            function(std::get<Arguments>(values[Index])...);
            return {};
        } else {
            return Result(function(std::get<Arguments>(values[Index])...));
        }
    }

    void addMethod(const std::string& className, const std::string& name,
                   const std::string& signature, Method method);

    std::unique_ptr<Machine> machine_;
};

}  // namespace platform
