namespace Client;

/// <summary>Ids of the currencies in which prices are given.</summary>
public static class GameElementCurrencyType
{
    public const string INR = "INR";
    public const string Gem = "gem";
    public const string Gold = "gold";

    /// <summary>For items that are free, or cost something other than gold and gems, such as keys.</summary>
    public const string CUSTOM = "custom";
    public const string USD = "USD";
    public const string Ad = "ad";

    public static bool IsRealMoney(string currency) => currency is INR or USD;
}
