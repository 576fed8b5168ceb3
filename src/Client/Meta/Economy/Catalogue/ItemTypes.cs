namespace Client;

/// <summary>Types of shop tiles that give gold or gems for free.</summary>
public static class ItemTypes
{
    /// <summary>Gold for watching an ad.</summary>
    public const string Ad = "ad";

    /// <summary>Gems for a friend who joins the game.</summary>
    public const string Referral = "ref";
}
