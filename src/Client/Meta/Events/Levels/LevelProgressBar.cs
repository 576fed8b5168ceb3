using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the player's level and the progress to the next one, and animates the XP gained in a match.</summary>
public sealed class LevelProgressBar : Component
{
    const float kFillTime = 0.9f, kLevelUpTime = 0.5f;

    [Field] Label mLevel = null!;
    [Field] Label? mNextLevel;
    [Field] Label mPoints = null!;
    [Field] Slider mBar = null!;
    [Field] Node mStar = null!;

    static int Points => ProfileStats.Mine.GetXPPoints();

    protected override void OnEnabled() => Show(Points);

    /// <summary>Shows the progress as it was before the given number of XP was gained.</summary>
    public void SetProgressBarAtPreviousXp(int gained) => Show(Points - gained);

    public IEnumerator ShowProgressAnim(int gained)
    {
        if (gained <= 0) yield break;
        int now = Points;
        if (!LevelManager.Instance.DidPlayerLevelUp(gained))
        {
            yield return Tween.Value(this, now - gained, now, kFillTime, value => Show((int)value));
            Show(now);
            yield break;
        }
        yield return mBar.SlideTo(1, kLevelUpTime);
        QZ_SoundManager.Instance.PlayBeside("Level_Up");
        mStar.Punch(new(0.6f, 0.6f), time: 0.5f, swings: 2);
        Show(now);
        yield return Wait.Seconds(kLevelUpTime);
    }

    void Show(int points)
    {
        var levels = LevelManager.Instance;
        int level = levels.GetLevelForXP(points);
        // Levels are stored from 0 on, but shown from 1.
        mLevel.Text = $"{level + 1}";
        bool hasNextLevel = level < levels.LevelConfigData.LevelInfo.LastOrDefault()?.Level;
        if (mNextLevel != null) mNextLevel.Text = hasNextLevel ? $"{level + 2}" : "";
        mPoints.Text = levels.DescribeProgress(level, points);
        float shareOfLevel = levels.GetLevelProgressPercentFor(points);
        mBar.SetSilently(shareOfLevel);
    }
}
