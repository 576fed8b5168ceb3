namespace Client;

/// <summary>How power-ups of a kind look, on the map and on the button.</summary>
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
