// The replaceable modules of the System: the XML parser, the image codec and the script module.
#include "GUI/include/Exceptions.h"
#include "GUI/include/ImageCodec.h"
#include "GUI/include/Logger.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/ScriptModule.h"
#include "GUI/include/System.h"
#include "GUI/include/XMLIOParser.h"

namespace GUI {

namespace {

#ifdef __clang__
// Both branches define the same name, so the code below need not know which compiler is used.
constexpr char Compiler[] = __VERSION__;  // contains the compiler's name
#else
// GCC's __VERSION__ starts with the version number and does not name the compiler, hence the
// prefix.
constexpr char Compiler[] = "g++ " __VERSION__;
#endif

// The date is the day on which this source file was compiled, so a build that recompiles only
// other files keeps the old one.
String versionText() {
    return String("1.0.0 (Build: " __DATE__ " Static GNU/Linux ") + Compiler +
           (sizeof(void*) == 8 ? " 64 bit)" : " 32 bit)");
}

// Runs a script. A ScriptException is passed on; any other exception is replaced by one with the
// message `failure`.
template <class Function> auto runScript(const char* failure, Function run) {
    try {
        // This form also works for a `run` without a result, because a function returning void may
        // return a void expression.
        return run();
    } catch (const ScriptException&) {
        // This handler has to stand before the general one, which would otherwise swallow the
        // ScriptException and its details.
        throw;
    } catch (...) {
        throw GenericException(failure);
    }
}

constexpr char NoModule[] = " could not be executed as no ScriptModule is available.";

}  // namespace

String System::d_defaultXMLParserName("XMLIOParser");
String System::d_defaultImageCodecName("TGAImageCodec");

// The parser and the codec must be set before this is called, since both are dereferenced
// unchecked. Only the script module may be missing.
void System::outputLogHeader() const {
    const String rule(std::string(80, '*'));
    logLine(Standard, "");
    logLine(Standard, rule);
    logLine(Standard, "---- Version ", versionText(), " ----");
    logLine(Standard, "---- Renderer module is: ", d_renderer.getIdentifierString(), " ----");
    logLine(Standard, "---- XML Parser module is: ", d_xmlParser->getIdentifierString(), " ----");
    logLine(Standard, "---- Image Codec module is: ", d_imageCodec->getIdentifierString(), " ----");
    logLine(Standard, "---- Scripting module is: ",
            d_scriptModule ? d_scriptModule->getIdentifierString() : String("None"), " ----");
    logLine(Standard, rule);
    logLine(Standard, "");
}

// --- Parser and codec

void System::setXMLParser(XMLParser* parser) {
    // The former parser is cleaned up while d_xmlParser still points to it. Setting the same
    // parser again therefore cleans it up and initialises it anew.
    if (d_xmlParser) d_xmlParser->cleanup();
    // The System's own parser is created the first time null is passed and kept for later calls. A
    // parser passed in is only pointed to and never put into d_ownXMLParser, so it must outlive
    // its use here.
    if (!parser && !d_ownXMLParser) d_ownXMLParser.reset(createParser());
    d_xmlParser = parser ? parser : d_ownXMLParser.get();
    d_xmlParser->initialise();
}

// The name is only refused with a log entry. The current parser stays in use.
void System::setXMLParser(const String&) {
    logLine(Errors,
            "System::setXMLParser(const String& parserName) called from statically linked GUI "
            "library - unable to load dynamic module!");
}

// Whatever the name, the System goes back to the codec it owns.
void System::setImageCodec(const String&) {
    d_imageCodec = d_ownImageCodec.get();
}

// --- Scripts

void System::setScriptingModule(ScriptModule* module) {
    // This must come before the assignment, because the bindings have to be destroyed by the
    // module that created them.
    unbindScripts();
    d_scriptModule = module;
    // Without a module, d_scriptsBound stays false, which keeps unbindScripts() from dereferencing
    // the null pointer later.
    if (!module) return;
    logLine(Standard, "---- Scripting module is now: ", module->getIdentifierString(), " ----");
    bindScripts();
}

// Needs a module. The flag is set last, so if createBindings() throws, the bindings do not count
// as created.
void System::bindScripts() {
    d_scriptModule->createBindings();
    d_scriptsBound = true;
}

// The flag makes repeated calls harmless: after the first, the module is not touched again until
// bindScripts() has run.
void System::unbindScripts() {
    if (d_scriptsBound) d_scriptModule->destroyBindings();
    d_scriptsBound = false;
}

// A missing module is logged and not thrown, so callers get an exception only from a script that
// was really started.
void System::executeScriptFile(const String& fileName, const String& resourceGroup) const {
    if (!d_scriptModule)
        return logLine(Errors, "System::executeScriptFile - the script named '", fileName, "'",
                       NoModule);
    runScript(
        "System::executeScriptFile - An exception was thrown during the execution of the script "
        "file.",
        [&] { d_scriptModule->executeScriptFile(fileName, resourceGroup); });
}

int System::executeScriptGlobal(const String& function) const {
    if (!d_scriptModule) {
        logLine(Errors, "System::executeScriptGlobal - the global script function named '",
                function, "'", NoModule);
        // A caller cannot tell this 0 from a script function that returned 0 itself.
        return 0;
    }
    return runScript(
        "System::executeScriptGlobal - An exception was thrown during execution of the scripted "
        "function.",
        [&] { return d_scriptModule->executeScriptGlobal(function); });
}

void System::executeScriptString(const String& code) const {
    if (!d_scriptModule)
        return logLine(Errors, "System::executeScriptString - the script code", NoModule);
    runScript(
        "System::executeScriptString - An exception was thrown during execution of the script "
        "code.",
        [&] { d_scriptModule->executeString(code); });
}

// The slot gets its own heap copy of the functor, so the one passed in may be a temporary. The
// cast selects the constructor that takes a functor pointer.
SubscriberSlot::SubscriberSlot(const ScriptFunctor& script)
    : SubscriberSlot(static_cast<SlotFunctorBase*>(new ScriptFunctor(script))) {}

// The module is looked up at each event, so handlers subscribed earlier run in whichever module is
// set at that time. Without one, the event counts as not handled.
bool ScriptFunctor::operator()(const EventArgs& e) {
    if (ScriptModule* const module = System::getSingleton().getScriptingModule())
        return module->executeScriptedEventHandler(d_handlerName, e);
    logLine(Errors, "Scripted event handler '", d_handlerName,
            "' could not be called as no ScriptModule is available.");
    return false;
}

}  // namespace GUI
