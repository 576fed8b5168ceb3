namespace Client;

/// <summary>Appearance of a figure that isn't a hero, such as a ghost.</summary>
public sealed class MMPlayerConfig
{
    public string SkinName { get; set; } = "";
    public Color SkinColor { get; set; } = Color.White;
    public AnimatorData? SkinAnimator { get; set; }
}
