namespace Client;

/// <summary>How a type of power-up looks, on the map and on its button.</summary>
public sealed class PWPowerUpSkinnerConfig
{
    public Color BaseColor { get; set; } = Color.White;
    public Color GlowColor { get; set; } = Color.White;
    public Color PowerUpBtnColor { get; set; } = Color.White;
    public string BaseGlowSprite { get; set; } = "";
    public string GlowSprite { get; set; } = "";
    public string PowerUpIcon { get; set; } = "";
    public float Size { get; set; } = 1;

    public static PWPowerUpSkinnerConfig? Of(string? type) => PowerUpSkins.All.Of(type);
}
