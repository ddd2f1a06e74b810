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
        return *ms_Singleton;
    }
    static T* getSingletonPtr() { return ms_Singleton; }

protected:
    Singleton() {
        assert(!ms_Singleton);
        ms_Singleton = static_cast<T*>(this);
    }
    ~Singleton() { ms_Singleton = nullptr; }

private:
    static inline T* ms_Singleton = nullptr;
};

}  // namespace GUI
