package com.kestrom.orvel.updateengine;

public class UpdateEngineActivity {
    static String getAssetsOutDir() { return System.getProperty("user.dir"); }
}
