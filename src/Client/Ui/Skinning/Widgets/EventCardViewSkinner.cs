namespace Client;

/// <summary>Applies the skin to the card of an event.</summary>
public sealed class EventCardViewSkinner : UISkinner
{
    [Field] Graphic? mainBG;
    [Field] Graphic? gradientBG;
    [Field] Graphic? shapeImage1;
    [Field] Graphic? shapeImage2;
    [Look("EventCardViewData.IconMask")] Graphic? iconMask;
    [Look("EventCardViewData.WinnerNameBG")] Graphic? winnerNameBG;
    [Look("EventCardViewData.WinnerPicBG")] Graphic? winnerPicBG;
    [Look("EventCardViewData.WinnerNameText")] Label? winnerNameTxt;
    [Look("EventCardViewData.GameNameText")] Label? gameNameText;
    [Look("EventCardViewData.CountDownText")] Label? countDownText;
    [Look("EventCardViewData.SeasonText")] Label? seasonLargeText;
    [Look("EventCardViewData.SeasonText")] Label? seasonSmallText;
    [Look("EventCardViewData.LockStateText")] Label? lockStateTxt;

    public override void ApplySkin()
    {
        SetLayers(SkinData?.Cards.GetValueOrDefault("EventCardViewData.BGGradient"), mainBG, gradientBG, shapeImage1, shapeImage2);
        base.ApplySkin();
    }
}
