namespace Client;

/// <summary>How one kind of power-up looks, on the map and on its button.</summary>
public sealed class PWPowerUpSkinnerConfig
{
    static Dictionary<string, PWPowerUpSkinnerConfig>? sAll;

    /// <summary>A text term.</summary>
    public string Name { get; set; } = "";
    public Color BaseColor { get; set; } = Color.White;
    public Color GlowColor { get; set; } = Color.White;
    public Color PowerUpBtnColor { get; set; } = Color.White;
    public string BaseGlowSprite { get; set; } = "";
    public string GlowSprite { get; set; } = "";
    public string PowerUpIcon { get; set; } = "";
    public float Size { get; set; } = 1;

    public static PWPowerUpSkinnerConfig? Of(string? type) =>
        (sAll ??= Content.Get<Dictionary<string, PWPowerUpSkinnerConfig>>("PowerUpSkins"))?.GetValueOrDefault(type ?? "");
}
