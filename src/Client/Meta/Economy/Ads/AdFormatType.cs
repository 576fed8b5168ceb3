namespace Client;

/// <summary>Kinds of ads. Only videos and interstitials are implemented.</summary>
public enum AdFormatType { Video = 1, Interstitial, SmartAd, Banner }
