#pragma once

#include "GUI/include/Event.h"

namespace GUI {

// What a script language has to offer so that layouts can name handlers written in it. Whoever has
// one hands it to the System; the game has none. Main thread only.
class ScriptModule {
public:
    virtual ~ScriptModule() = default;

    const String& getIdentifierString() const { return d_identifierString; }

    // What goes wrong in a script is thrown as a ScriptException.
    virtual void executeScriptFile(const String& fileName, const String& resourceGroup) = 0;
    virtual int executeScriptGlobal(const String& function) = 0;
    virtual bool executeScriptedEventHandler(const String& handler, const EventArgs& e) = 0;
    virtual void executeString(const String& code) = 0;

    // Between the two, scripts can reach the user interface.
    virtual void createBindings() {}
    virtual void destroyBindings() {}

    virtual Event::Connection subscribeEvent(EventSet* target, const String& event,
                                             const String& handler) = 0;
    virtual Event::Connection subscribeEvent(EventSet* target, const String& event, uint32_t group,
                                             const String& handler) = 0;

    static void setDefaultResourceGroup(const String& group) { d_defaultResourceGroup = group; }
    static const String& getDefaultResourceGroup() { return d_defaultResourceGroup; }

protected:
    String d_identifierString{"Unknown scripting module (vendor did not set the ID string!)"};

private:
    static inline String d_defaultResourceGroup;
};

// A subscriber that calls a handler of the System's script module.
class ScriptFunctor : public SlotFunctorBase {
public:
    explicit ScriptFunctor(const String& handlerName) : d_handlerName(handlerName) {}

    bool operator()(const EventArgs& e) override;  // false without a module

private:
    String d_handlerName;
};

}  // namespace GUI
