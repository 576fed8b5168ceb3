namespace Client;

/// <summary>How video ads end while developers test them.</summary>
public enum AdTestMode { Off, AlwaysFail, AlwaysSkip }
