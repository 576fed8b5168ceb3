/*
 * Maps the elements of a mode's card to skin entries and has no logic of its own, since UISkinner
 * does the applying.
 */
namespace Client;

/// <summary>Dresses the card of a mode in the skin's looks.</summary>
public sealed class GameCardViewSkinner : UISkinner
{
    /// <summary>
    /// These four layers share the BGGradient prefix and together form the card's background, so
    /// their entries should be changed as a set.
    /// </summary>
    [Look("GameCardViewData.BGGradient.MainImage")] Graphic? mainBG;
    [Look("GameCardViewData.BGGradient.GradientImage")] Graphic? gradientBG;
    [Look("GameCardViewData.BGGradient.ShapeImage1")] Graphic? shapeImage1;
    [Look("GameCardViewData.BGGradient.ShapeImage2")] Graphic? shapeImage2;
    [Look("GameCardViewData.IconMask")] Graphic? iconMask;
    [Look("GameCardViewData.NewTagImage")] Graphic? newTagImage;
    [Look("GameCardViewData.UnlockBG")] Graphic? unlockBG;
    [Look("GameCardViewData.UnlockHeaderBG")] Graphic? unlockHeaderBG;
    [Look("GameCardViewData.VoiceChatIcon")] Graphic? voiceChatIcon;
    [Look("GameCardViewData.HeaderText")] Label? headerTxt;
    [Look("GameCardViewData.NewTagText")] Label? newTagText;
    [Look("GameCardViewData.UnlockHeaderText")] Label? unlockHeaderTxt;
    [Look("GameCardViewData.LockStateText")] Label? lockStateTxt;
}
