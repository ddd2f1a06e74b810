// Replaces the Java side by C++ functions, for desktop programs and tests. As long as a DesktopJava
// lives, platform::JavaMethod calls its functions.
//
//     DesktopJava java;
//     java.add("com/kestrom/orvel/dravel/SystemUIUtil", "isWifiEnabled", [] { return true; });
//
// The Java signature follows from the function's type, as in JavaBridge.h. JNIEnv functions that
// the library does not need on the desktop end the program with a message.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "platform/JavaBridge.h"

namespace platform {

class DesktopJava {
public:
    DesktopJava();
    ~DesktopJava();
    DesktopJava(const DesktopJava&) = delete;
    DesktopJava& operator=(const DesktopJava&) = delete;

    // Adds a method, or replaces the one of the same class, name and signature. Call this before
    // other threads use Java.
    template <class Function>
    void add(const std::string& className, const std::string& name, Function function) {
        addFunction(className, name, std::function(std::move(function)));
    }

    // The stand-in for Java's virtual machine.
    JavaVM* vm() const;

private:
    friend struct DesktopJavaCalls;
    using Method = std::function<JavaValue(const jvalue* arguments)>;

    template <class Result, class... Arguments>
    void addFunction(const std::string& className, const std::string& name,
                     std::function<Result(Arguments...)> function) {
        methods_[className][name + javaSignature<Result, std::decay_t<Arguments>...>()] =
            [function = std::move(function)](const jvalue* arguments) {
                return call(function, arguments, std::index_sequence_for<Arguments...>());
            };
    }

    template <class Result, class... Arguments, size_t... Index>
    static JavaValue call(const std::function<Result(Arguments...)>& function,
                          [[maybe_unused]] const jvalue* arguments, std::index_sequence<Index...>) {
        if constexpr (std::is_void_v<Result>) {
            function(fromJava<std::decay_t<Arguments>>(arguments[Index])...);
            return {};
        } else {
            return Result(function(fromJava<std::decay_t<Arguments>>(arguments[Index])...));
        }
    }

    template <class T> static T fromJava(const jvalue& value) {
        if constexpr (std::is_same_v<T, bool>) return value.z != 0;
        if constexpr (std::is_same_v<T, int32_t>) return value.i;
        if constexpr (std::is_same_v<T, float>) return value.f;
        if constexpr (std::is_same_v<T, std::string>)
            return textFromJava(javaEnvironment(), static_cast<jstring>(value.l));
    }

    // The methods by class, then by name and signature.
    std::map<std::string, std::map<std::string, Method>> methods_;
};

}  // namespace platform
