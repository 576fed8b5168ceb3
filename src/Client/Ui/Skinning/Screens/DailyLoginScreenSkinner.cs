namespace Client;

/// <summary>Dresses the daily gifts in the skin's looks.</summary>
public sealed class DailyLoginScreenSkinner : UISkinner
{
    [Look("DailyLoginScreenData.MainBg")] Graphic? mainBg;
    [Look("DailyLoginScreenData.HeaderText")] Label? headerTxt;
    [Look("DailyLoginScreenData.SubHeaderText")] Label? subHeaderTxt;
    [Look("DailyLoginScreenData.FooterText")] Label? footerTxt;
    [Look("DailyLoginScreenData.SubFooterText")] Label? footerSubText;
}
