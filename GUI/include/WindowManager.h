#pragma once

#include <iosfwd>
#include <map>
#include <memory>
#include <unordered_set>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/Singleton.h"
#include "GUI/include/String.h"

namespace GUI {

class Window;

// All windows by name. Only this class creates and destroys windows. A destroyed window leaves the
// tree and gives up its name at once, but stays in memory until the frame has been drawn.
class WindowManager : public EventSet, public Singleton<WindowManager> {
public:
    using WindowRegistry = std::map<String, Window*, String::FastLessCompare>;
    // Called for each property that a layout sets. If it returns false, the property is not set.
    using PropertyCallback = bool (*)(Window* window, String& name, String& value, void* userData);

    static const String EventNamespace;  // "WindowManager"
    static const String EventWindowCreated;
    static const String EventWindowDestroyed;
    static const String GeneratedWindowNameBase;  // "__win_uid_"
    static const String GUILayoutSchemaName;

    WindowManager();
    ~WindowManager() override;

    Window* createWindow(const String& type, const String& name = String());
    // destroyWindow() does nothing if there is no such window, or if it has already been destroyed.
    void destroyWindow(Window* window);
    void destroyWindow(const String& name);
    void destroyAllWindows();

    Window* getWindow(const String& name) const;  // throws when there is none
    Window* findWindow(const String& name) const;
    bool isWindowPresent(const String& name) const { return findWindow(name) != nullptr; }
    // Looks for the pointer, not the name: a new window may have the name of a destroyed one.
    bool isAlive(const Window* window) const { return d_alive.count(window) != 0; }
    void renameWindow(const String& name, const String& newName);
    void renameWindow(Window* window, const String& newName);
    const WindowRegistry& getIterator() const { return d_windowRegistry; }
    String generateUniqueWindowName();

    Window* loadWindowLayout(const String& fileName, const String& namePrefix = String(),
                             const String& resourceGroup = String(),
                             PropertyCallback callback = nullptr, void* userData = nullptr);
    void writeWindowLayoutToStream(const Window& window, std::ostream& stream,
                                   bool writeParent = false) const;
    void writeWindowLayoutToStream(const String& name, std::ostream& stream,
                                   bool writeParent = false) const {
        writeWindowLayoutToStream(*getWindow(name), stream, writeParent);
    }
    void DEBUG_dumpWindowNames(const String& zone) const;  // writes to the log

    // While the manager is locked, createWindow() throws.
    void lock() { ++d_lockCount; }
    void unlock() { d_lockCount -= d_lockCount > 0; }
    bool isLocked() const { return d_lockCount > 0; }

    // Finds a destroyed child of a destroyed window by the child's name; null when there is none.
    // Both stay in memory until the frame has been drawn, so code that still uses them can go on.
    Window* findBuriedPart(const Window& owner, const String& name) const;
    void cleanDeadPool();
    bool isDeadPoolEmpty() const { return d_deathrow.empty(); }

    static void setDefaultResourceGroup(const String& group) { d_defaultResourceGroup = group; }
    static const String& getDefaultResourceGroup() { return d_defaultResourceGroup; }

private:
    void bury(Window* window);

    WindowRegistry d_windowRegistry;
    std::unordered_set<const Window*> d_alive;
    std::vector<std::unique_ptr<Window>> d_deathrow;
    uint32_t d_uid_counter = 0;
    uint32_t d_lockCount = 0;
    static String d_defaultResourceGroup;
};

}  // namespace GUI
