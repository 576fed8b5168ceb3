namespace Client;

/// <summary>How clips end while developers try them out.</summary>
public enum AdTestMode { Off, AlwaysFail, AlwaysSkip }
