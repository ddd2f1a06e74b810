/*
 * Calls static Java methods through the JNI and converts texts between Java and C++. setJavaVM()
 * has to come first, since javaEnvironment() returns null until a machine is set. A
 * JavaStaticMethod looks up its class and method once, in its constructor; call() then converts
 * the arguments with toJava(), picks the JNI function by the result's signature letter and
 * converts a returned text with textFromJava(). Local frames free the references made on the way,
 * and threw() clears a pending exception before the next JNI call.
 */
#include "platform/JavaBridge.h"

#include <atomic>

#include "platform/Log.h"

namespace platform {
namespace {

std::atomic<JavaVM*> machine{nullptr};

// Detaches its thread from Java when the thread ends, as Java requires.
struct AttachedThread {
    // Stays null unless javaEnvironment() has attached the thread itself, so a thread that Java
    // started is not detached here.
    JavaVM* vm = nullptr;
    ~AttachedThread() {
        // Skips the call when another machine, or none, has been set since the thread was
        // attached.
        if (vm && vm == machine) vm->DetachCurrentThread();
    }
};

// The type held by the variant selects the union member. A text becomes a local reference, so the
// caller needs an open frame, as call() has.
jvalue toJava(JNIEnv* environment, const JavaValue& value) {
    jvalue result{};
    if (auto flag = std::get_if<bool>(&value)) result.z = *flag;
    if (auto number = std::get_if<int32_t>(&value)) result.i = *number;
    if (auto number = std::get_if<float>(&value)) result.f = *number;
    if (auto text = std::get_if<std::string>(&value)) result.l = textToJava(environment, *text);
    return result;
}

}  // namespace

void setJavaVM(JavaVM* vm) {
    machine = vm;
}

JNIEnv* javaEnvironment() {
    JavaVM* vm = machine;
    if (!vm) return nullptr;
    void* environment = nullptr;
    if (vm->GetEnv(&environment, JNI_VERSION_1_4) == JNI_OK)
        return static_cast<JNIEnv*>(environment);

    thread_local AttachedThread thread;
    JNIEnv* attached = nullptr;
    if (vm->AttachCurrentThread(&attached, nullptr) != JNI_OK) return nullptr;
    // Set only after a successful attach, so that a failed one leaves nothing to detach.
    thread.vm = vm;
    return attached;
}

LocalFrame::LocalFrame(JNIEnv* environment) : environment_(environment) {
    environment->PushLocalFrame(16);
}

LocalFrame::~LocalFrame() {
    // With null, no reference outlives the frame.
    environment_->PopLocalFrame(nullptr);
}

bool threw(JNIEnv* environment) {
    if (!environment->ExceptionCheck()) return false;
    environment->ExceptionClear();
    return true;
}

std::string bytesFromJava(JNIEnv* environment, jbyteArray bytes) {
    // `bytes` must not be null. The region is copied straight into the string's own buffer, so no
    // array elements have to be released.
    std::string result(environment->GetArrayLength(bytes), '\0');
    environment->GetByteArrayRegion(bytes, 0, static_cast<jsize>(result.size()),
                                    reinterpret_cast<jbyte*>(result.data()));
    return result;
}

jbyteArray bytesToJava(JNIEnv* environment, const std::string& bytes) {
    const auto size = static_cast<jsize>(bytes.size());
    const jbyteArray result = environment->NewByteArray(size);
    // Null leaves an exception pending, which the caller has to clear, as textToJava() does with
    // threw().
    if (result)
        environment->SetByteArrayRegion(result, 0, size,
                                        reinterpret_cast<const jbyte*>(bytes.data()));
    return result;
}

// Lets Java convert the text, since the JNI's own functions use a different form of UTF-8.
std::string textFromJava(JNIEnv* environment, jstring text) {
    if (!text) return {};
    LocalFrame frame(environment);
    const jclass string = environment->FindClass("java/lang/String");
    const jmethodID getBytes =
        environment->GetMethodID(string, "getBytes", "(Ljava/lang/String;)[B");
    const jvalue charset{.l = environment->NewStringUTF("utf-8")};
    const auto bytes =
        static_cast<jbyteArray>(environment->CallObjectMethodA(text, getBytes, &charset));
    // threw() comes first, since bytesFromJava() makes further JNI calls. The bytes are copied
    // before the frame frees the array.
    return threw(environment) || !bytes ? std::string() : bytesFromJava(environment, bytes);
}

jstring textToJava(JNIEnv* environment, const std::string& text) {
    // Pushed and popped by hand instead of with a LocalFrame, because the result must survive:
    // PopLocalFrame(result) returns a new reference to it in the caller's frame.
    environment->PushLocalFrame(16);
    const jclass string = environment->FindClass("java/lang/String");
    const jmethodID construct =
        environment->GetMethodID(string, "<init>", "([BLjava/lang/String;)V");
    const jbyteArray bytes = bytesToJava(environment, text);
    jobject result = nullptr;
    if (bytes) {
        const jvalue arguments[] = {{.l = bytes}, {.l = environment->NewStringUTF("utf-8")}};
        result = environment->NewObjectA(string, construct, arguments);
    }
    if (threw(environment)) result = nullptr;
    return static_cast<jstring>(environment->PopLocalFrame(result));
}

// The letter after ')' is kept as the kind of result: "(I)Z" has ')' at index 2, so result_ is
// 'Z'. For a text it is 'L'.
JavaStaticMethod::JavaStaticMethod(const char* className, const char* name,
                                   const std::string& signature)
    : environment_(javaEnvironment()), result_(signature[signature.find(')') + 1]) {
    if (environment_) class_ = environment_->FindClass(className);
    if (class_) method_ = environment_->GetStaticMethodID(class_, name, signature.c_str());
    if (method_) return;
    // A failed lookup leaves an exception pending, which would disturb the thread's next JNI call.
    if (environment_) threw(environment_);
    log(LogPriority::Warn, "java", "no static method %s.%s %s", className, name, signature.c_str());
}

JavaStaticMethod::~JavaStaticMethod() {
    if (class_) environment_->DeleteLocalRef(class_);
}

JavaValue JavaStaticMethod::call(const std::vector<JavaValue>& arguments) const {
    if (!method_) return {};
    LocalFrame frame(environment_);
    std::vector<jvalue> values;
    values.reserve(arguments.size());
    for (const JavaValue& argument : arguments) values.push_back(toJava(environment_, argument));

    JavaValue result;
    jobject text = nullptr;
    switch (result_) {
        case 'V':
            environment_->CallStaticVoidMethodA(class_, method_, values.data());
            break;
        case 'Z':
            // The comparison yields a bool, so the variant holds the type that
            // fromJavaValue<bool>() asks for.
            result = environment_->CallStaticBooleanMethodA(class_, method_, values.data()) != 0;
            break;
        case 'I':
            result = environment_->CallStaticIntMethodA(class_, method_, values.data());
            break;
        case 'F':
            result = environment_->CallStaticFloatMethodA(class_, method_, values.data());
            break;
        // Objects land here. The result is cast to jstring below, so String is the only object
        // type that a signature may return.
        default:
            text = environment_->CallStaticObjectMethodA(class_, method_, values.data());
    }
    if (environment_->ExceptionCheck()) environment_->ExceptionDescribe();  // into the log
    if (threw(environment_)) return {};
    if (text) result = textFromJava(environment_, static_cast<jstring>(text));
    return result;
}

}  // namespace platform
