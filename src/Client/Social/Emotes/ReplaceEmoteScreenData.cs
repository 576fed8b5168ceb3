namespace Client;

/// <summary>Data for <see cref="EmoteShopReplacementScreen"/>: the new emote and those on the wheel.</summary>
public sealed class ReplaceEmoteScreenData
{
    public string Id = "";
    public Sprite? EmoteSprite;

    /// <summary>Icons by slot, with null for a free slot.</summary>
    public List<Sprite?> AllEmoteSprites = [];
    public Action<bool>? OnEmoteEquipped;
}
