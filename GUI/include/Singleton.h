#pragma once
#include <cassert>

namespace GUI {

// Base of the classes of which one object exists at a time. Whoever starts the user interface makes
// and destroys it; everybody else reaches it here.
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
