#pragma once

#include "GUI/include/Event.h"

namespace GUI {

// The interface to a script language. With it, layouts can name script functions as event handlers.
// The game has no script language. Main thread only.
class ScriptModule {
public:
    virtual ~ScriptModule() = default;

    const String& getIdentifierString() const { return d_identifierString; }

    // Implementations have to throw a ScriptException for an error in a script.
    virtual void executeScriptFile(const String& fileName, const String& resourceGroup) = 0;
    virtual int executeScriptGlobal(const String& function) = 0;
    virtual bool executeScriptedEventHandler(const String& handler, const EventArgs& e) = 0;
    virtual void executeString(const String& code) = 0;

    // Scripts can use the user interface after createBindings() and until destroyBindings().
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

// An event handler that calls the script function with the given name.
class ScriptFunctor : public SlotFunctorBase {
public:
    explicit ScriptFunctor(const String& handlerName) : d_handlerName(handlerName) {}

    bool operator()(const EventArgs& e) override;  // false if there is no script module

private:
    String d_handlerName;
};

}  // namespace GUI
