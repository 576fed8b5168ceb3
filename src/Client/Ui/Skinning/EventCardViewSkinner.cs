/*
 * Connects the parts of an event card with entries of the skin through Look attributes and leaves
 * the work of applying them to UISkinner. To dress another part, add a field with its entry.
 */
namespace Client;

/// <summary>Dresses the card of an event in the skin's looks.</summary>
public sealed class EventCardViewSkinner : UISkinner
{
    [Look("EventCardViewData.BGGradient.MainImage")] Graphic? mainBG;
    [Look("EventCardViewData.BGGradient.GradientImage")] Graphic? gradientBG;
    [Look("EventCardViewData.BGGradient.ShapeImage1")] Graphic? shapeImage1;
    [Look("EventCardViewData.BGGradient.ShapeImage2")] Graphic? shapeImage2;
    [Look("EventCardViewData.IconMask")] Graphic? iconMask;
    [Look("EventCardViewData.WinnerNameBG")] Graphic? winnerNameBG;
    [Look("EventCardViewData.WinnerPicBG")] Graphic? winnerPicBG;
    [Look("EventCardViewData.WinnerNameText")] Label? winnerNameTxt;
    [Look("EventCardViewData.GameNameText")] Label? gameNameText;
    [Look("EventCardViewData.CountDownText")] Label? countDownText;
    /// <summary>
    /// Both season labels name the same entry, so a change to SeasonText in the skin affects the
    /// two together.
    /// </summary>
    [Look("EventCardViewData.SeasonText")] Label? seasonLargeText;
    [Look("EventCardViewData.SeasonText")] Label? seasonSmallText;
    [Look("EventCardViewData.LockStateText")] Label? lockStateTxt;
}
