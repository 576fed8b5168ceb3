namespace Client;

/// <summary>Applies the skin to the game options.</summary>
public sealed class GameOptionScreenSkinner : UISkinner
{
    [Look("GameOptionScreenData.FadeImage")] Graphic? fadeImg;
    [Field] GameCardOptionSkinner? quickPlayOption;
    [Field] GameCardOptionSkinner? hostPlayOption;
    [Field] GameCardOptionSkinner? joinPlayOption;

    public override void ApplySkin()
    {
        base.ApplySkin();
        foreach (var (card, name) in ((GameCardOptionSkinner?, string)[])[(quickPlayOption, "Quick"), (hostPlayOption, "Host"), (joinPlayOption, "Join")])
        {
            card?.SetGradientBGData(SkinData?.Cards.GetValueOrDefault($"GameOptionScreenData.{name}PlayImageData"));
            card?.SetDescriptionImage(ImageAt($"GameOptionScreenData.{name}DescriptionImage"));
        }
    }
}
