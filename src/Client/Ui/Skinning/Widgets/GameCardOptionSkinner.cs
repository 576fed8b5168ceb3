namespace Client;

/// <summary>Applies the skin to a card of the game options.</summary>
public sealed class GameCardOptionSkinner : UISkinner
{
    [Look("GameOptionScreenData.GameCardOptionData.VoiceChatIcon")] Graphic? voiceChatIcon;
    [Look("GameOptionScreenData.GameCardOptionData.DescriptionText")] Label? descriptionTxt;
    [Field] Graphic? mainBG;
    [Field] Graphic? gradientBG;
    [Field] Graphic? shapeImage1;
    [Field] Graphic? shapeImage2;
    [Field] Graphic? shapeImage3;
    [Field] Graphic? shapeImage4;
    [Field] Graphic? descriptionImg;

    public void SetGradientBGData(ImageGradientData? data) => SetLayers(data, mainBG, gradientBG, shapeImage1, shapeImage2, shapeImage3, shapeImage4);

    public void SetDescriptionImage(ImageData? data) => SetImageData(descriptionImg, data);
}
