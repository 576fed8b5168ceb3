/*
 * Repaints the notes and the main image from one count of taps. No progress is stored here, so a
 * lower count also undoes earlier colours.
 */
namespace QZ_MiniTasks.HarpPlay;

/// <summary>Colours a note for each string that the player has repeated correctly.</summary>
public sealed class HPLevelIndicator : Component
{
    [Field] Color mDefaultColor, mLevelCompletedColor, mInProgressColor;
    [Field] List<Image> mLevel1_notes = [];
    [Field] Image mLevel1_MainImg = null!;

    public void ResetAllLevelIndicators() => UpdateLevelCompletedIcon(0);

    public void UpdateLevelCompletedIcon(int taps)
    {
        for (var i = 0; i < mLevel1_notes.Count; i++) mLevel1_notes[i].Color = i < taps ? mLevelCompletedColor : mDefaultColor;
        // Zero is tested first, so 0 taps give the default colour even if the list of notes is
        // empty.
        if (taps == 0) mLevel1_MainImg.Color = mDefaultColor;
        else if (taps == mLevel1_notes.Count) mLevel1_MainImg.Color = mLevelCompletedColor;
        else mLevel1_MainImg.Color = mInProgressColor;
    }
}
