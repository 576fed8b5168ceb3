namespace Client;

/// <summary>Where gold can be had; IAP is the exchange for gems.</summary>
public enum CoinSource { GamePlay, Ads, IAP, Store }
