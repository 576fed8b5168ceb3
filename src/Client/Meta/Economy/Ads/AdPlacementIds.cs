namespace Client;

/// <summary>Ids of the places in the game that offer an ad.</summary>
public static class AdPlacementIds
{
    public const string FreeCoins = "free_coin";
    public const string HomeScreen = "home";
    public const string OutOfCoins = "outofcoins";
    public const string CoinStore = "coinstore";
    public const string StoreRent = "free_skin";
    public const string EarnSkin = "earn_skin";
    public const string DoubleDaily = "double_daily";
    public const string DoubleGameEnd = "double_gameend";
    public const string DailyAdSpin = "daily_spin";
}
