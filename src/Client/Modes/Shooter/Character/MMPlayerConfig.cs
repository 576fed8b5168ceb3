namespace Client;

/// <summary>How a figure looks and moves that is no hero.</summary>
public sealed class MMPlayerConfig
{
    public string SkinName { get; set; } = "";
    public Color SkinColor { get; set; } = Color.White;
    public AnimatorData? SkinAnimator { get; set; }
}
