namespace Client;

/// <summary>Ids of currencies in which prices can be given.</summary>
public static class GameElementCurrencyType
{
    public const string INR = "INR";
    public const string Gem = "gem";
    public const string Gold = "gold";

    /// <summary>Used, for example, for free offers and for crates that are opened with keys.</summary>
    public const string CUSTOM = "custom";
    public const string USD = "USD";
    public const string Ad = "ad";

    public static bool IsRealMoney(string currency) => currency is INR or USD;
}
