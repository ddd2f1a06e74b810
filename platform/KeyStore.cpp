/*
 * Encrypts and decrypts through JNI with an AES key held in the Android key store.
 * encryptInKeyStore() tries the stored key first and then a new one, while decryptInKeyStore()
 * uses only the stored key. Both pass their work to inJava(), which gives it a Java object whose
 * calls throw Refusal on failure, and turns a Refusal into an empty text. The encrypted box is the
 * nonce followed by the output of doFinal(), and both directions depend on this layout.
 */
#include "platform/KeyStore.h"

#include <utility>

#include "platform/JavaBridge.h"
#include "platform/Log.h"

namespace platform {
namespace {

// Names both the key store to open and the provider that generates the key, so that a generated
// key lands in the store that storedKey() reads.
constexpr const char* Store = "AndroidKeyStore";
// The key's alias. Under another name storedKey() would no longer find the key of existing boxes.
constexpr const char* KeyName = "dravel";
// Also the class by which hasKeyStore() recognizes a system with this key store.
constexpr const char* KeyDescription = "android/security/keystore/KeyGenParameterSpec$Builder";

// Modes of a Java Cipher. The purposes of a key are bit flags with the same values, so
// Encrypt | Decrypt makes a key for both.
constexpr jint Encrypt = 1;
constexpr jint Decrypt = 2;

// Sizes for AES-GCM. The key store chooses the nonce, which is stored before the encrypted bytes.
constexpr jint NonceSize = 12;
constexpr jint TagBits = 128;

// Caught only in inJava(), so use a Java object only within work that is passed there.
struct Refusal {};  // thrown when a call to Java throws or returns null

// Calls Java by the names and signatures of its classes and methods. Throws Refusal when a call
// fails.
class Java {
public:
    // The frame lives as long as this object, and so do the references that its methods return.
    // Copy anything that must last longer into C++ values, as bytes() does.
    explicit Java(JNIEnv* environment) : environment_(environment), frame_(environment) {}

    // The arguments pass through C varargs, where the compiler cannot compare them with the
    // signature. They must already have the JNI types that it names, such as jint for I.
    template <class... Arguments>
    jobject make(const char* type, const char* signature, Arguments... arguments) const {
        const jclass made = checked(environment_->FindClass(type));
        const jmethodID method = checked(environment_->GetMethodID(made, "<init>", signature));
        return checked(environment_->NewObject(made, method, arguments...));
    }

    template <class... Arguments> jobject get(const char* type, const char* name,
                                              const char* signature, Arguments... arguments) const {
        const jclass owner = checked(environment_->FindClass(type));
        const jmethodID method = checked(environment_->GetStaticMethodID(owner, name, signature));
        return checked(environment_->CallStaticObjectMethod(owner, method, arguments...));
    }

    // A null result counts as a failure too, so this suits only methods that have to return an
    // object.
    template <class... Arguments> jobject call(jobject object, const char* name,
                                               const char* signature,
                                               Arguments... arguments) const {
        const jmethodID method = methodOf(object, name, signature);
        return checked(environment_->CallObjectMethod(object, method, arguments...));
    }

    template <class... Arguments> void tell(jobject object, const char* name, const char* signature,
                                            Arguments... arguments) const {
        environment_->CallVoidMethod(object, methodOf(object, name, signature), arguments...);
        // A void method has no result to test, so only a pending exception can cause a Refusal
        // here.
        checked(true);
    }

    jstring text(const char* text) const { return checked(environment_->NewStringUTF(text)); }
    jobjectArray texts(const char* only) const {
        const jclass string = checked(environment_->FindClass("java/lang/String"));
        // The last argument is the initial value of the elements, so the array of one needs no
        // separate store.
        return checked(environment_->NewObjectArray(1, string, text(only)));
    }
    jbyteArray array(const std::string& bytes) const {
        return checked(bytesToJava(environment_, bytes));
    }
    std::string bytes(jobject array) const {
        return bytesFromJava(environment_, static_cast<jbyteArray>(array));
    }

private:
    template <class Result> Result checked(Result result) const {
        // threw() is evaluated first, so the exception is cleared even when the result is null.
        // Java can then be called again after the Refusal, for example for the second try in
        // encryptInKeyStore().
        if (threw(environment_) || !result) throw Refusal();
        return result;
    }
    jmethodID methodOf(jobject object, const char* name, const char* signature) const {
        const jclass type = environment_->GetObjectClass(object);
        return checked(environment_->GetMethodID(type, name, signature));
    }

    JNIEnv* const environment_;
    const LocalFrame frame_;
};

jobject storedKey(const Java& java) {
    const jobject store =
        java.get("java/security/KeyStore", "getInstance",
                 "(Ljava/lang/String;)Ljava/security/KeyStore;", java.text(Store));
    // A KeyStore must be loaded before it is read; this one takes null as its parameter.
    java.tell(store, "load", "(Ljava/security/KeyStore$LoadStoreParameter;)V", nullptr);
    // The key has no password, hence the null. For an unknown alias getKey() returns null, which
    // call() turns into a Refusal.
    return java.call(store, "getKey", "(Ljava/lang/String;[C)Ljava/security/Key;",
                     java.text(KeyName), nullptr);
}

// Makes a key, which replaces the one in the store.
jobject newKey(const Java& java) {
    const jobject description =
        java.make(KeyDescription, "(Ljava/lang/String;I)V", java.text(KeyName), Encrypt | Decrypt);
    // The key works only with the block mode and padding named here, so they must match the
    // transformation in newCipher(). The setters return the builder itself, so their results can
    // be ignored.
    for (const auto& [name, value] :
         {std::pair("setBlockModes", "GCM"), std::pair("setEncryptionPaddings", "NoPadding")})
        java.call(description, name,
                  "([Ljava/lang/String;)Landroid/security/keystore/KeyGenParameterSpec$Builder;",
                  java.texts(value));
    const jobject maker =
        java.get("javax/crypto/KeyGenerator", "getInstance",
                 "(Ljava/lang/String;Ljava/lang/String;)Ljavax/crypto/KeyGenerator;",
                 java.text("AES"), java.text(Store));
    java.tell(maker, "init", "(Ljava/security/spec/AlgorithmParameterSpec;)V",
              java.call(description, "build", "()Landroid/security/keystore/KeyGenParameterSpec;"));
    return java.call(maker, "generateKey", "()Ljavax/crypto/SecretKey;");
}

jobject newCipher(const Java& java) {
    return java.get("javax/crypto/Cipher", "getInstance",
                    "(Ljava/lang/String;)Ljavax/crypto/Cipher;", java.text("AES/GCM/NoPadding"));
}

// Runs the work; returns an empty text when a call to Java fails.
template <class Work> std::string inJava(Work work) {
    JNIEnv* const environment = javaEnvironment();
    if (!environment) return {};
    try {
        // The Java object is a temporary: its frame is popped after the work has returned its
        // std::string, and also when a Refusal unwinds the stack.
        return work(Java(environment));
    } catch (const Refusal&) {
        return {};
    }
}

// `key` is storedKey or newKey. It runs inside the work, so its Refusal is caught as well.
std::string encryptWith(jobject (*key)(const Java&), const std::string& secret) {
    return inJava([&](const Java& java) {
        const jobject cipher = newCipher(java);
        java.tell(cipher, "init", "(ILjava/security/Key;)V", Encrypt, key(java));
        // The nonce exists only after init(), where the cipher got none from outside.
        const std::string nonce = java.bytes(java.call(cipher, "getIV", "()[B"));
        // doFinal() appends the 16-byte tag to the encrypted bytes: a secret of 5 bytes gives a
        // box of 12 + 5 + 16 = 33.
        return nonce + java.bytes(java.call(cipher, "doFinal", "([B)[B", java.array(secret)));
    });
}

}  // namespace

bool hasKeyStore() {
    JNIEnv* const environment = javaEnvironment();
    if (!environment) return false;
    const LocalFrame frame(environment);
    const bool isThere = environment->FindClass(KeyDescription);
    // threw() has to run even though the pointer already tells the answer, since a failed
    // FindClass() leaves an exception pending.
    return !threw(environment) && isThere;
}

std::string encryptInKeyStore(const std::string& secret) {
    std::string box = encryptWith(storedKey, secret);
    // A successful box is never empty, as it starts with the nonce, so empty can stand for
    // failure. Any refusal leads to a new key under the same alias.
    if (box.empty()) box = encryptWith(newKey, secret);
    if (box.empty()) log(LogPriority::Warn, "java", "the key store refuses");
    return box;
}

std::string decryptInKeyStore(const std::string& box) {
    return inJava([&](const Java& java) {
        const jbyteArray bytes = java.array(box);
        // Reads the nonce from the first 12 bytes of the box. A shorter box makes this constructor
        // throw, which ends in an empty text.
        const jobject nonce = java.make("javax/crypto/spec/GCMParameterSpec", "(I[BII)V", TagBits,
                                        bytes, 0, NonceSize);
        const jobject cipher = newCipher(java);
        java.tell(cipher, "init",
                  "(ILjava/security/Key;Ljava/security/spec/AlgorithmParameterSpec;)V", Decrypt,
                  storedKey(java), nonce);
        // Skips the nonce: for a box of 33 bytes it passes offset 12 and length 21, which is 5
        // encrypted bytes and the tag.
        return java.bytes(java.call(cipher, "doFinal", "([BII)[B", bytes, NonceSize,
                                    static_cast<jint>(box.size()) - NonceSize));
    });
}

}  // namespace platform
