namespace Client;

/// <summary>Everything in the wardrobe.</summary>
public sealed class CustomizatonInfo
{
    /// <summary>What is worn where nothing is.</summary>
    public const string DefaultHatId = "IGH-000", DefaultSkinId = "IGS-000", DefaultPetId = "IGP-000";

    public PartInfo[] Hats { get; set; } = [];
    public PartInfo[] Pets { get; set; } = [];
    public PartInfo[] Skins { get; set; } = [];

    /// <summary>Those of the shooter, where heroes wear outfits of their own.</summary>
    public PartInfo[] WarSkins { get; set; } = [];

    /// <summary>Made for matches of that mode alone.</summary>
    public List<PartInfo> GetSkinsForGameMode(int mode) => [.. Skins.Where(skin => skin.CanUseInGameEvent(mode))];

    /// <summary>What is not in the wardrobe is nobody's costume for an event.</summary>
    public bool CanUseInGameEvent(string skinId, int mode) =>
        Skins.FirstOrDefault(skin => skin.Id == skinId && skin.IsSupportedByClient)?.CanUseInGameEvent(mode) ?? true;

    public PartInfo? GetPart(string? id) => Hats.Concat(Pets).Concat(Skins).FirstOrDefault(part => part.Id == id);
}
