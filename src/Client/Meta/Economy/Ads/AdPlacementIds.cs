namespace Client;

/// <summary>Where clips are offered.</summary>
public static class AdPlacementIds
{
    public const string DoubleGameEnd = "double_gameend";
    public const string HomeScreen = "home";
    public const string OutOfCoins = "outofcoins";
}
