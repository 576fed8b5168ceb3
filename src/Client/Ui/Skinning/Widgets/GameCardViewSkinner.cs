namespace Client;

/// <summary>Applies the skin to the card of a mode.</summary>
public sealed class GameCardViewSkinner : UISkinner
{
    [Field] Graphic? mainBG;
    [Field] Graphic? gradientBG;
    [Field] Graphic? shapeImage1;
    [Field] Graphic? shapeImage2;
    [Look("GameCardViewData.IconMask")] Graphic? iconMask;
    [Look("GameCardViewData.NewTagImage")] Graphic? newTagImage;
    [Look("GameCardViewData.UnlockBG")] Graphic? unlockBG;
    [Look("GameCardViewData.UnlockHeaderBG")] Graphic? unlockHeaderBG;
    [Look("GameCardViewData.VoiceChatIcon")] Graphic? voiceChatIcon;
    [Look("GameCardViewData.HeaderText")] Label? headerTxt;
    [Look("GameCardViewData.NewTagText")] Label? newTagText;
    [Look("GameCardViewData.UnlockHeaderText")] Label? unlockHeaderTxt;
    [Look("GameCardViewData.LockStateText")] Label? lockStateTxt;

    public override void ApplySkin()
    {
        SetLayers(SkinData?.Cards.GetValueOrDefault("GameCardViewData.BGGradient"), mainBG, gradientBG, shapeImage1, shapeImage2);
        base.ApplySkin();
    }
}
