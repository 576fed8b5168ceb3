namespace Client;

/// <summary>Names of some item types. <see cref="Sp"/> stands for points of the season pass.</summary>
public static class StoreItemType
{
    public const string Coins = "gold", Gem = "gem", Offer = "offer", Hat = "hat", Skin = "skin", Pet = "pet", Color = "color", Emote = "emote", Sp = "sppt";
}
