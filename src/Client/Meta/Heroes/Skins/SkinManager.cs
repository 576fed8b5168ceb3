namespace Client;

/// <summary>Knows all skins and which one each hero wears.</summary>
public sealed class SkinManager : ISkinService
{
    public SkinManager()
    {
        Configuration = new SkinDataLoader(new HeroSkinCollectionData());
        Configuration.LoadSkins();
    }

    public ISkinConfiguration Configuration { get; }

    public string GetEquippedSkinId(string baseId, IPlayerItemInventory? inventory) => inventory?.GetEquippedSkinId(baseId) ?? "";
}
