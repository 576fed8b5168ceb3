namespace Client;

/// <summary>Names of some item types.</summary>
public static class StoreItemType
{
    public const string Coins = "gold", Gem = "gem", Offer = "offer", Hat = "hat", Skin = "skin", Pet = "pet", Color = "color", Emote = "emote", Sp = "sppt";
}
