namespace Client;

/// <summary>Applies the skin to the screen with the daily rewards.</summary>
public sealed class DailyLoginScreenSkinner : UISkinner
{
    [Look("DailyLoginScreenData.MainBg")] Graphic? mainBg;
    [Look("DailyLoginScreenData.HeaderText")] Label? headerTxt;
    [Look("DailyLoginScreenData.SubHeaderText")] Label? subHeaderTxt;
    [Look("DailyLoginScreenData.FooterText")] Label? footerTxt;
    [Look("DailyLoginScreenData.SubFooterText")] Label? footerSubText;
}
