/*
 * Dresses its own fade image through the base class, then passes each of the three option cards
 * the entries for its colours and description image.
 */
namespace Client;

/// <summary>Applies the skin to the screen on which players choose between quick play, hosting and joining.</summary>
public sealed class GameOptionScreenSkinner : UISkinner
{
    [Look("GameOptionScreenData.FadeImage")] Graphic? fadeImg;
    [Field] GameCardOptionSkinner? quickPlayOption;
    [Field] GameCardOptionSkinner? hostPlayOption;
    [Field] GameCardOptionSkinner? joinPlayOption;

    public override void ApplySkin()
    {
        base.ApplySkin();
        ApplyToCard(quickPlayOption, "Quick");
        ApplyToCard(hostPlayOption, "Host");
        ApplyToCard(joinPlayOption, "Join");
    }

    void ApplyToCard(GameCardOptionSkinner? card, string name)
    {
        // For "Quick", looks up "GameOptionScreenData.QuickPlayImageData" in Cards. The card adds
        // ".MainImage" and ".GradientImage" to the entry found.
        card?.SetGradientBGData(SkinData?.Cards.GetValueOrDefault($"GameOptionScreenData.{name}PlayImageData"));
        card?.SetDescriptionImage(ImageAt($"GameOptionScreenData.{name}DescriptionImage"));
    }
}
