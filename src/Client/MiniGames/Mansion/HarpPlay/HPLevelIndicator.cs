namespace QZ_MiniTasks.HarpPlay;

/// <summary>Shows a note for each string that the player has repeated correctly.</summary>
public sealed class HPLevelIndicator : Component
{
    [Field] Color mDefaultColor, mLevelCompletedColor, mInProgressColor;
    [Field] List<Image> mLevel1_notes = [];
    [Field] Image mLevel1_MainImg = null!;

    public void ResetAllLevelIndicators() => UpdateLevelCompletedIcon(0);

    public void UpdateLevelCompletedIcon(int taps)
    {
        for (var i = 0; i < mLevel1_notes.Count; i++) mLevel1_notes[i].Color = i < taps ? mLevelCompletedColor : mDefaultColor;
        mLevel1_MainImg.Color = taps == 0 ? mDefaultColor : taps == mLevel1_notes.Count ? mLevelCompletedColor : mInProgressColor;
    }
}
