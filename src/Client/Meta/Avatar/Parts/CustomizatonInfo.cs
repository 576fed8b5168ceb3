namespace Client;

/// <summary>Everything in the wardrobe.</summary>
public sealed class CustomizatonInfo
{
    /// <summary>What is worn where nothing is.</summary>
    public const string DefaultHatId = "IGH-000", DefaultSkinId = "IGS-000", DefaultPetId = "IGP-000";

    public PartInfo[] Hats { get; set; } = [];
    public PartInfo[] Pets { get; set; } = [];
    public PartInfo[] Skins { get; set; } = [];

    public PartInfo? GetPart(string? id) => Hats.Concat(Pets).Concat(Skins).FirstOrDefault(part => part.Id == id);
}
