/*
 * Imitates the part of the JNI that the library uses, so that its calls to Java end up in the C++
 * functions of a DesktopJava. The constructor passes vm() to setJavaVM(); GetEnv then leads to a
 * JNIEnv whose function table points into DesktopJavaCalls. Classes, strings and byte arrays are
 * all Objects holding bytes, owned by a list of references for each thread. A handle is valid
 * until its reference is deleted or its local frame is popped.
 */
#include "platform/DesktopJava.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <memory>

namespace platform {
namespace {

// The object whose methods findClass() and getStaticMethod() search, so one must be alive during
// those calls. It is a plain pointer without a lock, set and cleared by the constructor and
// destructor.
const DesktopJava* current = nullptr;

// Stands for a Java object. `bytes` is the name of a class, the UTF-8 text of a string, or the
// content of a byte array.
struct Object : _jobject {
    explicit Object(std::string bytes) : bytes(std::move(bytes)) {}
    std::string bytes;
};

// The cast checks nothing: the handle must come from keep() and still be in the list of
// references.
std::string& bytesOf(jobject object) {
    return static_cast<Object*>(object)->bytes;
}

// The thread's local references, and for each open local frame how many there were when it began.
thread_local std::vector<std::unique_ptr<Object>> references;
// Frames nest, so the last entry belongs to the innermost one.
thread_local std::vector<size_t> frames;

// Each Object has its own allocation, so its handle stays valid when the vector grows. The cast
// goes through jobject, the common base, because Object is not derived from the types behind
// jclass or jstring.
template <class Reference> Reference keep(std::string bytes) {
    references.push_back(std::make_unique<Object>(std::move(bytes)));
    return static_cast<Reference>(static_cast<jobject>(references.back().get()));
}

// Fills the table entries that have no function of their own. It must not return, since it has no
// result to give the caller.
void unsupported() {
    std::fputs("The desktop's Java side does not know this call.\n", stderr);
    std::abort();
}

}  // namespace

// The functions for the two tables of the JNI, JNINativeInterface and JNIInvokeInterface. The
// jmethodID of a static method is the address of its DesktopJava::Method.
struct DesktopJavaCalls {
    static jclass findClass(JNIEnv*, const char* name) {
        // The string class is known without add(), as converting text needs it.
        const bool known = current->methods_.count(name) || !std::strcmp(name, "java/lang/String");
        return known ? keep<jclass>(name) : nullptr;
    }

    static jmethodID getStaticMethod(JNIEnv*, jclass owner, const char* name,
                                     const char* signature) {
        // The owner must be a class with added methods, because at() throws for others.
        const auto& methods = current->methods_.at(bytesOf(owner));
        const auto found = methods.find(std::string(name) + signature);
        if (found == methods.end()) return nullptr;
        // A map does not move its entries, so the id stays valid when methods are added. Replacing
        // a method assigns to the same entry, so an id obtained earlier then calls the new
        // function.
        return reinterpret_cast<jmethodID>(const_cast<DesktopJava::Method*>(&found->second));
    }

    // Result is the type that the table's entry must return, and Answer the type in which the
    // method's value is read. They differ for jboolean and bool.
    template <class Result, class Answer = Result>
    static Result callStatic(JNIEnv*, jclass, jmethodID method, const jvalue* arguments) {
        return fromJavaValue<Answer>((*reinterpret_cast<DesktopJava::Method*>(method))(arguments));
    }
    static jobject callStaticText(JNIEnv* environment, jclass owner, jmethodID method,
                                  const jvalue* arguments) {
        return keep<jobject>(callStatic<std::string>(environment, owner, method, arguments));
    }

    // On the desktop the library calls methods of objects only to turn a string into bytes and
    // back. So these functions need no method id.
    static jmethodID getMethod(JNIEnv*, jclass, const char*, const char*) { return nullptr; }
    // Stands for turning a string into bytes. Both are Objects with the same content, so a copy
    // under a new reference is enough; newObject() does the reverse with its first argument.
    static jobject callObjectMethod(JNIEnv*, jobject text, jmethodID, const jvalue*) {
        return keep<jobject>(bytesOf(text));
    }
    static jobject newObject(JNIEnv*, jclass, jmethodID, const jvalue* arguments) {
        return keep<jobject>(bytesOf(arguments[0].l));
    }
    static jstring newString(JNIEnv*, const char* text) { return keep<jstring>(text); }
    static const char* getStringChars(JNIEnv*, jstring text, jboolean* copied) {
        if (copied) *copied = JNI_FALSE;
        // Points into the Object itself, so the text is valid only as long as the reference, and
        // releaseStringChars() has nothing to free.
        return bytesOf(text).c_str();
    }
    static void releaseStringChars(JNIEnv*, jstring, const char*) {}

    static jbyteArray newByteArray(JNIEnv*, jsize size) {
        return keep<jbyteArray>(std::string(size, '\0'));
    }
    static jsize getArrayLength(JNIEnv*, jarray array) {
        return static_cast<jsize>(bytesOf(array).size());
    }
    // The caller must keep start + size within the array; unlike Java, memcpy() raises no
    // exception. The same holds for setBytes().
    static void getBytes(JNIEnv*, jbyteArray array, jsize start, jsize size, jbyte* out) {
        std::memcpy(out, bytesOf(array).data() + start, size);
    }
    static void setBytes(JNIEnv*, jbyteArray array, jsize start, jsize size, const jbyte* in) {
        std::memcpy(bytesOf(array).data() + start, in, size);
    }

    static jint pushFrame(JNIEnv*, jint) {
        frames.push_back(references.size());
        return JNI_OK;
    }
    static jobject popFrame(JNIEnv*, jobject result) {
        // Copies the content first, because the result usually belongs to the frame whose
        // references are destroyed next. The new reference then belongs to the outer frame: with 3
        // references at the push and 5 now, the list shrinks to 3 and the result becomes the
        // fourth.
        std::string bytes = result ? bytesOf(result) : std::string();
        references.resize(frames.back());
        frames.pop_back();
        return result ? keep<jobject>(std::move(bytes)) : nullptr;
    }
    // A handle that is not in this thread's list changes nothing.
    static void deleteReference(JNIEnv*, jobject object) {
        const auto same = [object](const auto& reference) { return reference.get() == object; };
        references.erase(std::remove_if(references.begin(), references.end(), same),
                         references.end());
    }

    // Nothing here records a Java exception, so none is ever pending.
    static jboolean exceptionCheck(JNIEnv*) { return JNI_FALSE; }
    static void exceptionClear(JNIEnv*) {}

    // Succeeds on each thread without attaching it. The threads share one JNIEnv, while their
    // references stay apart in the thread_local lists.
    static jint getEnvironment(JavaVM*, void** environment, jint) {
        *environment = DesktopJavaCalls::environment();
        return JNI_OK;
    }

    static JNIEnv* environment() {
        static const JNINativeInterface Functions = environmentFunctions();
        static JNIEnv environment{&Functions};
        return &environment;
    }

    static JNINativeInterface environmentFunctions() {
        JNINativeInterface table;
        // Treats the table as an array of function pointers to fill each entry, including the
        // reserved ones. This must come before the assignments below, which would otherwise be
        // overwritten.
        const auto entries = reinterpret_cast<void (**)()>(&table);
        std::fill_n(entries, sizeof table / sizeof *entries, unsupported);
        table.FindClass = findClass;
        table.GetStaticMethodID = getStaticMethod;
        // The entries ending in A take their arguments as an array of jvalue. The variadic forms
        // of these calls stay unsupported.
        table.CallStaticVoidMethodA = callStatic<void>;
        table.CallStaticBooleanMethodA = callStatic<jboolean, bool>;
        table.CallStaticIntMethodA = callStatic<jint>;
        table.CallStaticFloatMethodA = callStatic<jfloat>;
        table.CallStaticObjectMethodA = callStaticText;
        table.GetMethodID = getMethod;
        table.CallObjectMethodA = callObjectMethod;
        table.NewObjectA = newObject;
        table.NewStringUTF = newString;
        table.GetStringUTFChars = getStringChars;
        table.ReleaseStringUTFChars = releaseStringChars;
        table.NewByteArray = newByteArray;
        table.GetArrayLength = getArrayLength;
        table.GetByteArrayRegion = getBytes;
        table.SetByteArrayRegion = setBytes;
        table.PushLocalFrame = pushFrame;
        table.PopLocalFrame = popFrame;
        table.DeleteLocalRef = deleteReference;
        table.ExceptionCheck = exceptionCheck;
        table.ExceptionClear = exceptionClear;
        return table;
    }
};

DesktopJava::DesktopJava() {
    // Set before the machine is announced, so that a call arriving through it finds the methods.
    // The destructor goes in the reverse order.
    current = this;
    setJavaVM(vm());
}

DesktopJava::~DesktopJava() {
    setJavaVM(nullptr);
    current = nullptr;
}

// The machine and its table are static and shared by all DesktopJava objects; the methods are
// found through `current`. Entries other than GetEnv are null, so calling them does not reach
// unsupported().
JavaVM* DesktopJava::vm() const {
    static const JNIInvokeInterface Functions = [] {
        JNIInvokeInterface table{};
        table.GetEnv = DesktopJavaCalls::getEnvironment;
        return table;
    }();
    static JavaVM machine{&Functions};
    return &machine;
}

}  // namespace platform
