#pragma once

// An object that wants to be called in each frame. Times are milliseconds. The game uses neither
// this class nor ITickTimer yet.
class ITickObject {
public:
    virtual ~ITickObject() = default;
    virtual int OnTick(int now, int delta) = 0;  // 1: it wants to be removed
};

// Calls OnTimer() whenever more time than the interval has passed since the last call.
class ITickTimer : public ITickObject {
public:
    explicit ITickTimer(int interval) : m_iInterval(interval) {}

    void CancelTimer() { m_bCancelled = true; }
    int OnTick(int, int delta) override {
        if (m_bCancelled) return 1;
        const int before = m_iElapsed;
        m_iElapsed += delta;
        if (m_iElapsed > m_iInterval) {
            OnTimer(before, m_iElapsed);
            m_iElapsed = 0;
        }
        return 0;
    }

protected:
    virtual void OnTimer(int elapsedBefore, int elapsed) = 0;

private:
    int m_iInterval;
    int m_iElapsed = 0;
    bool m_bCancelled = false;
};
