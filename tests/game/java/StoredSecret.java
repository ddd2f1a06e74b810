import android.security.keystore.KeyGenParameterSpec;
import java.io.InputStream;
import java.io.OutputStream;
import java.security.*;
import java.security.cert.Certificate;
import java.security.spec.AlgorithmParameterSpec;
import java.util.*;
import javax.crypto.*;

// Acts as a phone's key store for the library, and lets the library keep secrets.
public class StoredSecret {
    static native String encrypt(String secret);

    static native String decrypt(String stored);

    static Key key;
    static boolean refuses;

    static void check() {
        if (refuses) throw new ProviderException("expected by the test");
    }

    public static class Store extends KeyStoreSpi {
        boolean isLoaded;

        public void engineLoad(KeyStore.LoadStoreParameter parameter) { isLoaded = parameter == null; }

        public Key engineGetKey(String name, char[] password) {
            check();
            return isLoaded && name.equals("dravel") ? key : null;
        }

        public void engineLoad(InputStream stream, char[] password) {}
        public void engineStore(OutputStream stream, char[] password) {}
        public Certificate[] engineGetCertificateChain(String name) { return null; }
        public Certificate engineGetCertificate(String name) { return null; }
        public Date engineGetCreationDate(String name) { return null; }
        public void engineSetKeyEntry(String name, Key key, char[] password, Certificate[] chain) {}
        public void engineSetKeyEntry(String name, byte[] key, Certificate[] chain) {}
        public void engineSetCertificateEntry(String name, Certificate certificate) {}
        public void engineDeleteEntry(String name) {}
        public Enumeration<String> engineAliases() { return Collections.emptyEnumeration(); }
        public boolean engineContainsAlias(String name) { return false; }
        public int engineSize() { return 0; }
        public boolean engineIsKeyEntry(String name) { return false; }
        public boolean engineIsCertificateEntry(String name) { return false; }
        public String engineGetCertificateAlias(Certificate certificate) { return null; }
    }

    public static class Maker extends KeyGeneratorSpi {
        String description;

        protected void engineInit(AlgorithmParameterSpec wanted, SecureRandom random) {
            description = ((KeyGenParameterSpec) wanted).text();
        }

        protected SecretKey engineGenerateKey() {
            check();
            if (!description.equals("dravel 3 GCM NoPadding")) throw new ProviderException(description);
            try {
                SecretKey made = KeyGenerator.getInstance("AES", "SunJCE").generateKey();
                key = made;
                return made;
            } catch (GeneralSecurityException error) {
                throw new ProviderException(error);
            }
        }

        protected void engineInit(SecureRandom random) {}
        protected void engineInit(int size, SecureRandom random) {}
    }

    static class Phone extends Provider {
        Phone() {
            super("AndroidKeyStore", "1", "");
            put("KeyStore.AndroidKeyStore", Store.class.getName());
            put("KeyGenerator.AES", Maker.class.getName());
        }
    }

    public static void main(String[] arguments) {
        Security.addProvider(new Phone());
        System.load(arguments[0]);
        System.out.println("before: " + decrypt(arguments[1]));
        String stored = encrypt("session");
        System.out.println("kept: " + decrypt(stored));
        System.out.println("again: " + decrypt(encrypt("another")) + ", " + decrypt(stored));
        refuses = true;
        System.out.println("refused: " + encrypt("session") + decrypt(stored));
        refuses = false;
        key = null;
        System.out.println("lost: " + decrypt(stored));
        System.out.println("anew: " + decrypt(encrypt("session")));
    }
}
