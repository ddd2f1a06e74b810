package com.kestrom.orvel.dravel;

// Loads the game's library and calls it, as the Android application does. Then it crashes.
public class GameApp {
    static native void setUpBreakpad(String directory);

    public static void main(String[] arguments) throws Exception {
        System.load(arguments[0]);
        setUpBreakpad(arguments[1]);
        JniProxy.nativeSetMAC("02:00:00:00:00:01");
        JniProxy.nativeOnLogined(0);
        JniProxy.nativeOnGuestRegistered(0);
        JniProxy.nativeOnLogout();
        JniProxy.nativeOnPurchaseSuccess("order", "package", "product", "token");
        JniProxy.nativeSetPostWeiboSuccess();
        JniProxy.nativeSetScreenShotCompleted();
        System.out.println("every entry is there");
        final String own = Long.toString(ProcessHandle.current().pid());
        new ProcessBuilder("kill", "-SEGV", own).start().waitFor();
        Thread.sleep(10_000);  // the signal ends the process meanwhile
    }
}

class JniProxy {
    static native void nativeOnLogined(int code);
    static native void nativeOnGuestRegistered(int code);
    static native void nativeOnLogout();
    static native void nativeSetMAC(String address);
    static native void nativeSetPostWeiboSuccess();
    static native void nativeSetScreenShotCompleted();
    static native void nativeOnPurchaseSuccess(String order, String packageName, String product, String token);
}
