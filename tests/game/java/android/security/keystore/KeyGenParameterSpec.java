package android.security.keystore;

import java.security.spec.AlgorithmParameterSpec;

// Records the parameters of a new key, which a phone's key store would get.
public record KeyGenParameterSpec(String text) implements AlgorithmParameterSpec {
    public static class Builder {
        private String text;

        public Builder(String name, int purposes) { text = name + " " + purposes; }

        public Builder setBlockModes(String... modes) { return add(modes); }

        public Builder setEncryptionPaddings(String... paddings) { return add(paddings); }

        public KeyGenParameterSpec build() { return new KeyGenParameterSpec(text); }

        private Builder add(String... words) {
            text += " " + String.join(",", words);
            return this;
        }
    }
}
