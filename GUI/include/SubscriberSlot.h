#pragma once
// The functions that can subscribe to an event: free functions, member functions of an object, and
// handlers in a script.
#include <memory>

#include "GUI/include/WindowRef.h"

namespace GUI {

class ScriptFunctor;
struct EventArgs;

class SlotFunctorBase {
public:
    virtual ~SlotFunctorBase() = default;
    virtual bool operator()(const EventArgs& args) = 0;
};

class FreeFunctionSlot : public SlotFunctorBase {
public:
    using Function = bool (*)(const EventArgs&);

    explicit FreeFunctionSlot(Function function) : d_function(function) {}
    bool operator()(const EventArgs& args) override { return d_function(args); }

private:
    Function d_function;
};

template <class T> class MemberFunctionSlot : public SlotFunctorBase {
public:
    using Function = bool (T::*)(const EventArgs&);

    MemberFunctionSlot(Function function, T* object) : d_function(function), d_object(object) {}
    bool operator()(const EventArgs& args) override { return (d_object->*d_function)(args); }

private:
    Function d_function;
    T* d_object;
};

// Calls a function that returns nothing, and reports the event as handled.
template <class Call> class CallSlot : public SlotFunctorBase {
public:
    explicit CallSlot(Call call) : d_call(call) {}
    bool operator()(const EventArgs& args) override {
        d_call(args);
        return true;
    }

private:
    Call d_call;
};

// A member function of a window. It is no longer called once the window has been destroyed.
template <class T> class WindowFunctionSlot : public SlotFunctorBase {
public:
    using Function = bool (T::*)(const EventArgs&);

    WindowFunctionSlot(Function function, const WindowRef<T>& window)
        : d_function(function), d_window(window) {}
    bool operator()(const EventArgs& args) override {
        T* const window = d_window.get();
        return window && (window->*d_function)(args);
    }

private:
    Function d_function;
    WindowRef<T> d_window;
};

// Any function that can subscribe to an event. Copies share the function object. A widget
// subscribes a function of its own as {&Scrollbar::handleThumbMoved, this}.
class SubscriberSlot {
public:
    SubscriberSlot() = default;
    SubscriberSlot(FreeFunctionSlot::Function function)
        : SubscriberSlot(new FreeFunctionSlot(function)) {}
    SubscriberSlot(const ScriptFunctor& script);
    template <class T, class Object>
    SubscriberSlot(bool (T::*function)(const EventArgs&), Object* object)
        : SubscriberSlot(new MemberFunctionSlot<T>(function, object)) {}
    // A handler that returns nothing reports the event as handled. It may have no parameter, or one
    // with the type of the event's arguments, such as MouseEventArgs.
    template <class T, class Object> SubscriberSlot(void (T::*function)(), Object* object)
        : SubscriberSlot(
              new CallSlot([function, object](const EventArgs&) { (object->*function)(); })) {}
    template <class T, class Args, class Object>
    SubscriberSlot(void (T::*function)(const Args&), Object* object)
        : SubscriberSlot(new CallSlot([function, object](const EventArgs& args) {
              (object->*function)(static_cast<const Args&>(args));
          })) {}
    template <class T>
    SubscriberSlot(bool (T::*function)(const EventArgs&), const WindowRef<T>& window)
        : SubscriberSlot(new WindowFunctionSlot<T>(function, window)) {}

    bool connected() const { return d_functor != nullptr; }
    bool operator()(const EventArgs& args) const { return (*d_functor)(args); }
    void cleanup() { d_functor.reset(); }

private:
    explicit SubscriberSlot(SlotFunctorBase* functor) : d_functor(functor) {}

    std::shared_ptr<SlotFunctorBase> d_functor;
};

}  // namespace GUI
