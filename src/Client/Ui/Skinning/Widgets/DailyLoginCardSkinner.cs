namespace Client;

/// <summary>Applies the skin to the card of a daily reward.</summary>
public sealed class DailyLoginCardSkinner : UISkinner
{
    [Look("DailyLoginScreenData.CardBG")] Graphic? BodyBg;
    [Look("DailyLoginScreenData.CardBG")] Graphic? HdrBG;
    [Look("DailyLoginScreenData.BaseProgressBar")] Graphic? BaseProgressBar;
    [Look("DailyLoginScreenData.FillerProgressBar")] Graphic? FillerProgressBar;
    [Look("DailyLoginScreenData.DayText")] Label? DayText;
    [Look("DailyLoginScreenData.StatusTxt")] Label? StatusTxt;
    [Look("DailyLoginScreenData.RewardNameTxt")] Label? RewardNameTxt;
    [Look("DailyLoginScreenData.RewardCountTxt")] Label? RewardCountTxt;
    [Field] Graphic? FilledProgressBarIcon;

    public void SetImageColorDataForProgressIcon(bool isLocked)
    {
        string entry = isLocked ? "DailyLoginScreenData.ProgressLockColor" : "DailyLoginScreenData.ProgressUnlockColor";
        SetImageData(FilledProgressBarIcon, ImageAt(entry));
    }
}
