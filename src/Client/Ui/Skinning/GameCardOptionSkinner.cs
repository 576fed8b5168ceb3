namespace Client;

/// <summary>Dresses a card of the game options in the skin's looks.</summary>
public sealed class GameCardOptionSkinner : UISkinner
{
    [Look("GameOptionScreenData.GameCardOptionData.VoiceChatIcon")] Graphic? voiceChatIcon;
    [Look("GameOptionScreenData.GameCardOptionData.DescriptionText")] Label? descriptionTxt;
    [Field] Graphic? mainBG;
    [Field] Graphic? gradientBG;
    [Field] Graphic? descriptionImg;

    /// <summary>The colours of the card: those of quick play, hosting or joining.</summary>
    public void SetGradientBGData(string entry)
    {
        if (mainBG != null) SetImageData(mainBG, SkinData.Images.GetValueOrDefault(entry + ".MainImage"));
        if (gradientBG != null) SetImageData(gradientBG, SkinData.Images.GetValueOrDefault(entry + ".GradientImage"));
    }

    public void SetDescriptionImage(string entry)
    {
        if (descriptionImg != null) SetImageData(descriptionImg, SkinData.Images.GetValueOrDefault(entry));
    }
}
