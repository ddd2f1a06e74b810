#pragma once

#include <memory>

// The one instance of a manager: made at start-up, null before and after its time. Main thread
// only.
//
//     if (auto* sounds = CSoundManager::GetInstance()) sounds->PlayEffect("sound/ui/click.wav");
template <class T> class CSingleton {
public:
    CSingleton() = default;
    CSingleton(const CSingleton&) = delete;
    CSingleton& operator=(const CSingleton&) = delete;

    static T* GetInstance() { return m_pInstance.get(); }
    static T& NewInstance() {  // the one there is, or a new one
        if (!m_pInstance) m_pInstance = std::make_unique<T>();
        return *m_pInstance;
    }
    static void RemoveInstance() { m_pInstance.reset(); }

private:
    static inline std::unique_ptr<T> m_pInstance;
};
