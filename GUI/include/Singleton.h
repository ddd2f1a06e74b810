#pragma once
#include <cassert>

namespace GUI {

// Base class of the classes that have at most one object at a time. While there is none,
// getSingletonPtr() returns null, and getSingleton() must not be called.
template <class T> class Singleton {
public:
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

    static T& getSingleton() {
        assert(ms_Singleton);
        return *getSingletonPtr();
    }
    static T* getSingletonPtr() { return static_cast<T*>(ms_Singleton); }

protected:
    Singleton() {
        assert(!ms_Singleton);
        ms_Singleton = this;
    }
    ~Singleton() { ms_Singleton = nullptr; }

private:
    static inline Singleton* ms_Singleton = nullptr;
};

}  // namespace GUI
