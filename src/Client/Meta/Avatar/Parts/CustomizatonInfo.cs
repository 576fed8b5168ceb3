namespace Client;

/// <summary>Config file with all hats, pets and skins of the wardrobe.</summary>
public sealed class CustomizatonInfo
{
    /// <summary>Ids of the default items, which replace a hat, skin or pet that is taken off.</summary>
    public const string DefaultHatId = "IGH-000", DefaultSkinId = "IGS-000", DefaultPetId = "IGP-000";

    public PartInfo[] Hats { get; set; } = [];
    public PartInfo[] Pets { get; set; } = [];
    public PartInfo[] Skins { get; set; } = [];

    /// <summary>Skins of the shooter modes. There are none, since heroes have their own outfits there.</summary>
    public PartInfo[] WarSkins { get; set; } = [];

    /// <summary>Skins that are made for matches of that mode.</summary>
    public List<PartInfo> GetSkinsForGameMode(int mode) => [.. Skins.Where(skin => skin.CanUseInGameEvent(mode))];

    /// <summary>Whether the skin is made for matches of that mode. Also true for unknown skins, and for those that the client doesn't support.</summary>
    public bool CanUseInGameEvent(string skinId, int mode) =>
        Skins.FirstOrDefault(skin => skin.Id == skinId && skin.IsSupportedByClient)?.CanUseInGameEvent(mode) ?? true;

    public PartInfo? GetPart(string? id) => Hats.Concat(Pets).Concat(Skins).FirstOrDefault(part => part.Id == id);
}
