namespace Client;

/// <summary>How the loading overlay looks.</summary>
public enum LoadingType { DefaultLoading, LoadingWithAnimCharachter, Fade, BlackOverlay, AssetLoading }
