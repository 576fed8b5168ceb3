/*
 * Gives names of item types as constants, so that code can compare types without repeating
 * literals.
 */
namespace Client;

/// <summary>Names of some item types.</summary>
public static class GameElementType
{
    public const string Coin = "coin";
    public const string Gem = "gem";
    public const string Hat = "hat";
    public const string Skin = "skin";
    public const string Pet = "pet";
    public const string Feature = "feat";
}
