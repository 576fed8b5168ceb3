namespace Rules;

/// <summary>Ids of items that have an effect of their own in the code of client or server.</summary>
public static class KnownItems
{
    public const string CrateDiscount = "IGB-DIS";
    public const string DoublePoints = "BP-X";
    public const string TrophyGuard = "TRP-IM";
    public const string CrateKey = "IGB-BCUK";
}
