namespace Client;

/// <summary>Which gesture is to take a place, and what stands there now.</summary>
public sealed class ReplaceEmoteScreenData
{
    public string Id = "";
    public Sprite? EmoteSprite;

    /// <summary>By slot.</summary>
    public List<Sprite?> AllEmoteSprites = [];
    public Action<bool>? OnEmoteEquipped;
}
