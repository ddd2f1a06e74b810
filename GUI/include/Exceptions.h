#pragma once
// The exceptions of the user interface. Each writes a line to the log when it is constructed, even
// if it is caught later. So do not use them to test for something that may well be missing.
#include <exception>

#include "GUI/include/String.h"

namespace GUI {

class Exception : public std::exception {
public:
    const char* what() const noexcept override { return d_what.c_str(); }
    const String& getMessage() const { return d_message; }
    const String& getName() const { return d_name; }
    const String& getFileName() const { return d_filename; }
    int getLine() const { return d_line; }

protected:
    Exception(const String& message, const String& name, const String& filename, int line);

private:
    String d_message;
    String d_filename;
    String d_name;
    int d_line;
    std::string d_what;
};

// The file name and line default to those of the throw expression.
#define GUI_EXCEPTION(Name)                                                             \
    class Name : public Exception {                                                     \
    public:                                                                             \
        explicit Name(const String& message, const String& filename = __builtin_FILE(), \
                      int line = __builtin_LINE())                                      \
            : Exception(message, "GUI::" #Name, filename, line) {}                      \
    }

GUI_EXCEPTION(UnknownObjectException);   // an object was not found
GUI_EXCEPTION(InvalidRequestException);  // not possible in this state, or with these arguments
GUI_EXCEPTION(AlreadyExistsException);   // the name is taken
GUI_EXCEPTION(NullObjectException);      // a pointer that must not be null is null
GUI_EXCEPTION(GenericException);
GUI_EXCEPTION(RendererException);
GUI_EXCEPTION(FileIOException);
GUI_EXCEPTION(ScriptException);

#undef GUI_EXCEPTION

}  // namespace GUI
