namespace Rules;

/// <summary>Items that do something of their own, by which game and server know them.</summary>
public static class KnownItems
{
    public const string CrateDiscount = "IGB-DIS";
    public const string DoublePoints = "BP-X";
    public const string TrophyGuard = "TRP-IM";
    public const string CrateKey = "IGB-BCUK";
}
