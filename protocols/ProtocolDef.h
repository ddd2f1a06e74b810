#pragma once

// Makes the messages of the game server known to the connection, and takes them back. No connection
// exists while either runs.
class ProtocolDef {
public:
    static void RegisterProtocols() { setAll(true); }
    static void UnregisterProtocols() { setAll(false); }

private:
    static void setAll(bool known);

    // Each in a file of its own, so that they compile side by side.
    static void setRoleMessages(bool known);
    static void setBattleMessages(bool known);
    static void setSocialMessages(bool known);
    static void setEventMessages(bool known);
};
