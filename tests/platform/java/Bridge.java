// Loads the library beside it, which calls back through the bridge.
public class Bridge {
    static native String callBack(String text);

    static boolean isReady() { return true; }

    static String join(String text, int count, float price) { return text + "|" + count + "|" + price; }

    static String fail() { throw new IllegalStateException("expected by the test"); }

    public static void main(String[] arguments) throws Exception {
        System.load(arguments[0]);
        System.out.write(callBack("\u00e4\ud83d\ude00").getBytes("UTF-8"));
        System.out.flush();
    }
}
