namespace Client;

/// <summary>Tiles among the gold and gems of the shop that are no packs.</summary>
public static class ItemTypes
{
    /// <summary>Gold for a clip.</summary>
    public const string Ad = "ad";

    /// <summary>Gems for a friend who joins.</summary>
    public const string Referral = "ref";
}
