namespace Client;

/// <summary>What kind of advertisement it is; here there are only clips.</summary>
public enum AdFormatType { Video = 1, Interstitial }
