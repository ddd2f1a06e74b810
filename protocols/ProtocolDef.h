#pragma once

// Registers the messages of this folder, so that they can be received, or removes them. Use it only
// while there is no connection.
class ProtocolDef {
public:
    static void RegisterProtocols() { setAll(true); }
    static void UnregisterProtocols() { setAll(false); }

private:
    static void setAll(bool known);

    // Each is defined in a file of its own, so that these files compile in parallel.
    static void setRoleMessages(bool known);
    static void setBattleMessages(bool known);
    static void setSocialMessages(bool known);
    static void setEventMessages(bool known);
};
