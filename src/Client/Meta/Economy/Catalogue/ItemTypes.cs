namespace Client;

/// <summary>Types of shop tiles that give gold or gems for free.</summary>
public static class ItemTypes
{
    /// <summary>Gold for watching an ad.</summary>
    public const string Ad = "ad";

    /// <summary>Gems for inviting a friend to the game.</summary>
    public const string Referral = "ref";
}
