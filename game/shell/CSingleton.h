#pragma once

#include <memory>

// Base class of a manager that has only one instance. Most are made at start-up. GetInstance()
// returns null before the first NewInstance() and after RemoveInstance(). Main thread only.
//
//     if (auto* sounds = CSoundManager::GetInstance()) sounds->PlayEffect("sound/ui/btn.wav");
template <class T> class CSingleton {
public:
    CSingleton() = default;
    CSingleton(const CSingleton&) = delete;
    CSingleton& operator=(const CSingleton&) = delete;

    static T* GetInstance() { return m_pInstance.get(); }
    static T& NewInstance() {  // the existing instance, or a new one
        if (!m_pInstance) m_pInstance = std::make_unique<T>();
        return *m_pInstance;
    }
    static void RemoveInstance() { m_pInstance.reset(); }

private:
    static inline std::unique_ptr<T> m_pInstance;
};
