namespace Client;

/// <summary>Ways to get gold. IAP stands for exchanging gems.</summary>
public enum CoinSource { GamePlay, Ads, IAP, Store }
