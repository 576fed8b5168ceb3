namespace Client;

/// <summary>What kind of advertisement it is; the theatre has only clips.</summary>
public enum AdFormatType { Video = 1, Interstitial, SmartAd, Banner }
